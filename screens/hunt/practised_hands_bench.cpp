#include "game/hunt/practised_wanderer.hpp"
#include "screens/hunt/practised_hands.hpp"

namespace qf {

namespace {

struct Led {
    bool known = false, now = false;
};

class PractisedHands : public Encounter {
public:
    explicit PractisedHands(OwnHunt& played) : played_(played), player_(played.hunt) {}

    void step() override {
        Hunter& hunter = played_.hunt.player();
        if (!stage().show<Led>().now || hunter.dead || played_.blocked) return;
        player_.play();
        played_.intent = hunter.intent;  // which counts all presses
    }

private:
    OwnHunt& played_;
    PractisedWanderer player_;
};

}

void bench::lead_by_practised_hands(const HuntScreen& screen, bool led) {
    auto* played = dynamic_cast<OwnHunt*>(&screen.played());
    if (!played || !screen.play()) return;  // another machine decides; or the world is being made
    Stage& stage = played->stage();
    if (!std::exchange(stage.show<Led>().known, true)) stage.open(std::make_unique<PractisedHands>(*played));
    stage.show<Led>().now = led;
}

}
