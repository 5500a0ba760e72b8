#pragma once

#include "engine/app/display.hpp"
#include "engine/base/geometry.hpp"

namespace qf {

// Feedback for lightning, stronger the nearer it strikes: the view jolts away from it, and the gamepad
// rumbles.
class StormFeedback {
public:
    explicit StormFeedback(Display& display) : display_(display) {}

    void impact(Vec2 center, float radius, const Rect& seen);  // the part of the world in view
    Vec2 sample(float seconds, float zoom);  // how far the view is moved now, in pixels of the world
    // `gain` is 0 to 1. Ignored right after the last call, so that the gamepad doesn't rumble all the time.
    void vibrate(float gain);

private:
    Display& display_;
    float left_s_ = 0, strength_ = 0;
    Vec2 axis_{1, 0};  // from the strike to the middle of the view
    double quiet_until_ = 0;
};

}
