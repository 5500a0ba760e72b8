#include "game/settlements/stray_blows.hpp"

#include "game/stage/stage.hpp"

namespace qf {

// Players begin to strike some 200 pixels before they reach a beast.
void StrayBlows::look_around(const Body& person) {
    constexpr float beside = 15 * tile_size;
    if (person.stage().foes_near(person.place, beside)) last_beast_s_ = person.stage().seconds();
}

bool StrayBlows::on_purpose(const Body& person, const Hit& hit) {
    const Body* by = person.stage().find(hit.source);
    look_around(person);
    return by && by->side == Side::hunters && person.stage().seconds() - last_beast_s_ >= forgiven_s;
}

}
