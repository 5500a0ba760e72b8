#pragma once

#include "engine/app/screen.hpp"

#include <functional>

namespace qf {

constexpr double step_seconds = 1.0 / 60;

// Divides the time between two frames into fixed steps, and returns where the frame is between two of them.
class StepClock {
public:
    using Step = std::function<void(double real_seconds)>;  // receives the real time that the step took

    // After a frame so long that too many steps are due, the rest is skipped: the game slows down, but
    // doesn't freeze.
    FrameTime advance(double real_seconds, double time_scale, const Step& step);

private:
    double since_step_ = 0;       // in game time
    double real_since_step_ = 0;  // in real time
};

}
