#pragma once

#include "game/stage/hit.hpp"
#include "game/world/surfaces.hpp"

namespace qf {

class Stage;

// Tells whether a hunter hits people on purpose. Hunters who fight a beast beside people defend them, so such
// hits are accidents, also for a moment afterwards. Beasts that haven't noticed anybody don't excuse
// anything, unless the hunter aims at them.
class StrayBlows {
public:
    // The last spell of a fight takes up to 1.4 s to land, and what it sets on fire goes on burning.
    static constexpr double forgiven_s = MeteorFire::lasts_s + 2;

    void look_around(const Stage& stage);  // in each step
    bool on_purpose(const Stage& stage, const Hit& hit);

private:
    double last_fight_s_ = -forgiven_s;
};

}
