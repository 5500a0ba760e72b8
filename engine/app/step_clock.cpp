#include "engine/app/step_clock.hpp"

#include <algorithm>

namespace qf {

namespace {

constexpr double rounding = 1e-9;  // a frame of exactly one step must count as one step

int max_steps(double time_scale) { return time_scale > 1 ? static_cast<int>(60 * time_scale) : 8; }

}

FrameTime StepClock::advance(double real_seconds, double time_scale, const Step& step) {
    real_seconds = std::max(0.0, real_seconds);
    double left = real_seconds;
    for (int steps = 0; time_scale > 0 && steps < max_steps(time_scale); ++steps) {
        double until_step = (step_seconds - since_step_) / time_scale;
        if (left + rounding < until_step) break;
        left = std::max(0.0, left - until_step);
        since_step_ = 0;
        step(std::exchange(real_since_step_, 0) + until_step);
    }
    real_since_step_ += left;
    since_step_ = std::min(since_step_ + left * time_scale, step_seconds);
    return {real_seconds, real_seconds * time_scale, static_cast<float>(since_step_ / step_seconds)};
}

}
