#pragma once

namespace qf {

// Returns the seconds left after `seconds` have passed. Rounding errors count as 0, so that a timer of n
// steps lasts exactly n steps.
constexpr float counted_down(float left, float seconds) {
    left -= seconds;
    return left > 0.0001f ? left : 0;
}

// A repeating timer: returns whether it has run out, and then starts it again with `every` seconds.
constexpr bool timer_fired(float& left, float every, float seconds) {
    left = counted_down(left, seconds);
    if (left > 0) return false;
    left = every;
    return true;
}

}
