#include "screens/hunt/render_governor.hpp"

#include <algorithm>
#include <utility>

namespace qf {

RenderGovernor::Crowd RenderGovernor::crowd_in(const Stage& stage, Rect seen) {
    constexpr int many_warnings = 20, boss_group = 4;
    int common = 0, bosses = 0;
    for (const Body& body : stage.side(Side::creatures)) {
        const CreatureLook* look = creature_look(body);
        if (!look || !look->is_foe()) continue;
        bosses += look->tag->rank >= CreatureRank::boss && seen.grown(body.body_radius).contains(body.place);
        common += look->fights && look->tag->rank == CreatureRank::regular;
    }
    return {common, bosses >= boss_group || stage.telegraphs.has_crowded_warnings(many_warnings, seen)};
}

void RenderGovernor::frame(double real_seconds, const Crowd& crowd) {
    warnings_left_s_ = crowd.warnings ? warnings_count_for_s : std::max(warnings_left_s_ - real_seconds, 0.0);
    sample_s_ += real_seconds;
    if (++frames_ < frames_in_sample) return;
    frames_ = 0;
    const bool slow = std::exchange(sample_s_, 0) > frames_in_sample * slow_frame_s;
    if (!std::exchange(settled_, true)) return;

    if (engaged_) {
        if (crowd.common <= few && warnings_left_s_ <= 0) relax();
        return;
    }
    const bool crowded = crowd.common >= many || warnings_left_s_ > 0;
    const Vec2 larger = Vec2(display_.size()) / display_.canvas;
    const bool gains = !display_.at_canvas_size && std::min(larger.x, larger.y) >= worth_it;
    if (crowded && slow && gains) engaged_ = display_.at_canvas_size = true;
}

void RenderGovernor::relax() {
    if (std::exchange(engaged_, false)) display_.at_canvas_size = false;
}

}
