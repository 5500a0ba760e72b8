#include "screens/hunt/render_governor.hpp"

#include <algorithm>
#include <utility>

namespace qf {

void RenderGovernor::frame(double real_seconds, const Crowd& crowd) {
    warnings_left_s_ = crowd.warnings ? warnings_count_for_s : std::max(warnings_left_s_ - real_seconds, 0.0);
    sample_s_ += real_seconds;
    if (++frames_ < frames_in_sample) return;
    frames_ = 0;
    const bool slow = std::exchange(sample_s_, 0) > frames_in_sample * slow_frame_s;
    if (!std::exchange(settled_, true)) return;

    if (engaged_) {
        if (crowd.swarming <= few && warnings_left_s_ <= 0) relax();
        return;
    }
    const bool crowded = crowd.swarming >= many || warnings_left_s_ > 0;
    const Vec2 larger = Vec2(display_.size()) / display_.canvas;
    const bool gains = !display_.at_canvas_size && std::min(larger.x, larger.y) >= worth_it;
    if (crowded && slow && gains) engaged_ = display_.at_canvas_size = true;
}

void RenderGovernor::relax() {
    if (std::exchange(engaged_, false)) display_.at_canvas_size = false;
}

}
