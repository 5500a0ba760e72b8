#include "screens/hunt/played_hunt.hpp"

#include "game/hunt/hunt.hpp"

namespace qf {

OwnHunt::OwnHunt(Hunt& hunt) : hunt_(hunt) { hunter = sheet_of(hunt.player()); }

Stage& OwnHunt::stage() { return hunt_.stage(); }
ProtoWorld& OwnHunt::world() { return hunt_.world(); }
double OwnHunt::day_s() { return hunt_.day_s; }
HuntMode OwnHunt::mode() const { return hunt_.mode(); }
Journal* OwnHunt::journal() { return hunt_.journal(); }
void OwnHunt::abandon() { hunt_.abandon(); }

void OwnHunt::step(double real_seconds) {
    ProtoPlayer& player = hunt_.player();
    player.intent = intent;
    player.sight = sight;
    if (std::exchange(player.input_blocked, blocked) != blocked) player.clear_input_buffers();
    hunt_.step(real_seconds);
    hunter = sheet_of(player);
}

}
