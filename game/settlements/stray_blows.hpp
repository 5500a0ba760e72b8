#pragma once

#include "game/stage/body.hpp"

namespace qf {

// Tells whether a hunter hits a person on purpose. A hunter who fights a beast beside people defends them, so
// such hits are accidents, also for a moment afterwards.
class StrayBlows {
public:
    static constexpr double forgiven_s = 8;  // what a hunter sets on fire burns for up to 7 s

    void look_around(const Body& person);  // in each step
    bool on_purpose(const Body& person, const Hit& hit);

private:
    double last_beast_s_ = -forgiven_s;  // when one was last beside the person
};

}
