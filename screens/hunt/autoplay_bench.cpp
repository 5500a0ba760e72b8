#include "game/hunt/hunt_bot.hpp"
#include "screens/hunt/autoplay.hpp"

namespace qf {

namespace {

struct Autoplay {
    bool opened = false, on = false;
};

class Autoplayer : public Encounter {
public:
    explicit Autoplayer(OwnHunt& played) : played_(played), player_(played.hunt) {}

    void step() override {
        Hunter& hunter = played_.hunt.player();
        if (!stage().show<Autoplay>().on || hunter.dead || played_.blocked) return;
        player_.play();
        played_.intent = hunter.intent;  // it counts all presses
    }

private:
    OwnHunt& played_;
    HuntBot player_;
};

}

void bench::set_autoplay(const HuntScreen& screen, bool on) {
    auto* played = dynamic_cast<OwnHunt*>(&screen.played());
    if (!played || !screen.play()) return;  // another machine decides, or the world isn't ready
    Stage& stage = played->stage();
    if (!std::exchange(stage.show<Autoplay>().opened, true))
        stage.open(std::make_unique<Autoplayer>(*played));
    stage.show<Autoplay>().on = on;
}

}
