#pragma once

#include "engine/base/color.hpp"

#include <algorithm>

namespace qf {

// How white a creature is after a hit. Great ones cover so much of the screen that faster flashes could cause
// fits, so they begin at most three in a second.
class HitFlash {
public:
    void begin(float strength, bool is_great) {
        constexpr float apart_s = 0.34f;
        if (is_great && rests_s_ > 0) return;
        strength_ = strength, rests_s_ = apart_s;
    }
    void step(float seconds) {
        constexpr float fades_per_s = 5;
        strength_ = std::max(strength_ - fades_per_s * seconds, 0.0f);
        rests_s_ -= seconds;
    }
    Color on(Color tint) const { return tint.mixed({3, 3, 3}, strength_); }

private:
    float strength_ = 0, rests_s_ = 0;
};

}
