#pragma once

#include "engine/app/screen.hpp"

#include <functional>

namespace qf {

constexpr double step_seconds = 1.0 / 60;

// Cuts what goes by between two frames into fixed steps, and says how far the picture lies between two of
// them.
class StepClock {
public:
    using Step = std::function<void(double real_seconds)>;  // told how much real time the step took

    // A frame that took so long that too many steps would be due leaves the rest out: the game slows down and
    // goes on.
    FrameTime advance(double real_seconds, double time_scale, const Step& step);

private:
    double since_step_ = 0;       // of the rules' time
    double real_since_step_ = 0;  // of the clock on the wall
};

}
