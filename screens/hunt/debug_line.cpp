#include "screens/hunt/debug_line.hpp"

#include "engine/base/memory.hpp"
#include "engine/canvas/gpu_memory.hpp"
#include "engine/text/lang.hpp"
#include "view/kit/depths.hpp"
#include "view/kit/theme.hpp"

namespace qf {

void DebugLine::frame(double real_seconds, const Stage& stage) {
    constexpr double renewed_every_s = 0.25;
    since_renewed_s_ += real_seconds;
    ++frames_;
    if (!shown_ || (since_renewed_s_ < renewed_every_s && !text_.empty())) return;
    renew(stage);
    since_renewed_s_ = frames_ = 0;
}

void DebugLine::renew(const Stage& stage) {
    const double per_second = since_renewed_s_ > 0 ? frames_ / since_renewed_s_ : 0;
    text_ = {lang::t("debug_frames", std::lround(per_second), memory_in_use_mib()),
             lang::t("debug_card", GpuMemory::in_use_mib(), stage.bodies.all().size()),
             lang::t("debug_foes", stage.side(Side::creatures).all().size(), stage.sleepers().size())};
}

void DebugLine::draw(Canvas& canvas) const {
    if (!shown_) return;
    constexpr float margin = 8, line_height = 10;
    Vec2 at(canvas.size().x - margin, margin + line_height);
    auto scope = canvas.push();
    canvas.depth(depth::screen::panels);
    for (const std::string& line : text_) {
        canvas.text(line, at,
                    {.size = theme::size_micro,
                     .color = theme::pale,
                     .outline = 1.5f,
                     .outline_color = theme::shadow_edge,
                     .align = Align::right});
        at.y += line_height;
    }
}

}
