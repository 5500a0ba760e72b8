#pragma once

#include "game/stage/hit.hpp"

namespace qf {

class Stage;

// Tells whether a hunter hits people on purpose. Hunters who fight a beast beside people defend them, so such
// hits are accidents, also for a moment afterwards. Beasts that haven't noticed anybody don't excuse
// anything, unless the hunter aims at them.
class StrayBlows {
public:
    static constexpr double forgiven_s = 8;  // what a hunter sets on fire burns for up to 7 s

    void look_around(const Stage& stage);  // in each step
    bool on_purpose(const Stage& stage, const Hit& hit);

private:
    double last_fight_s_ = -forgiven_s;
};

}
