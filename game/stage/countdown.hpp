#pragma once

namespace qf {

// Seconds left after some went by. What the last bits of many sums leave over counts as nothing, so that a
// time of so many steps takes so many steps.
constexpr float counted_down(float left, float seconds) {
    left -= seconds;
    return left > 0.0001f ? left : 0;
}

// The same for what happens every so many seconds: says whether it is due, and then begins anew.
constexpr bool timer_fired(float& left, float every, float seconds) {
    left = counted_down(left, seconds);
    if (left > 0) return false;
    left = every;
    return true;
}

}
