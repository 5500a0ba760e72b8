/*
 * Runs queued steps in order until the time is up; next_ remembers the place, so the next call
 * continues from there.
 */
#include "engine/records/json_steps.hpp"

#include <chrono>

namespace qf {

bool JsonSteps::work_for(double milliseconds) {
    using Clock = std::chrono::steady_clock;
    // The clock is read only between steps, so a step that has begun may overrun the limit.
    const auto end = Clock::now() + std::chrono::duration<double, std::milli>(milliseconds);
    while (next_ < steps_.size() && Clock::now() < end) steps_[next_++]();
    return next_ == steps_.size();
}

}
