#include "engine/ui/tooltip.hpp"

#include "engine/ui/containers.hpp"
#include "engine/ui/label.hpp"

namespace qf::ui {

constexpr double after_s = 0.5, after_keys_s = 0.8;
constexpr float widest_text = 260, gap = 2;
constexpr Vec2 pointer_size{8, 14}, fingertip{40, 40};

// False if the tooltip only repeats the text that is already visible.
static bool tells_more(const Control& control) {
    return control.tooltip_builder() || control.tooltip() != control.shown_text() ||
           !control.shows_whole_text();
}

// Next to the given area, never covering it or leaving the canvas. For fingers, preferably above: they hide
// what is below.
static Vec2 place_beside(Rect seen, Tooltip::By by, Vec2 size, Vec2 canvas) {
    const float above = seen.pos.y - gap - size.y, below = seen.end().y + gap;
    const bool goes_above = by == Tooltip::By::finger ? above >= 0 : below + size.y > canvas.y;
    const float x = by == Tooltip::By::keys      ? seen.pos.x
                    : by == Tooltip::By::pointer ? seen.end().x
                                                 : seen.center().x - size.x / 2;
    return glm::clamp(Vec2(std::floor(x), goes_above ? above : below), Vec2(0),
                      glm::max(canvas - size, Vec2(0)));
}

void Tooltip::step(double real_seconds, Control* owner, By by, Vec2 at, Vec2 canvas) {
    while (owner && !owner->has_tooltip()) owner = owner->parent();
    if (owner && !tells_more(*owner)) owner = nullptr;
    if (!owner || owner != owner_.get()) hide();
    owner_ = Handle<>(owner);
    waited_s_ += real_seconds;
    if (!owner || plate_ || waited_s_ < (by == By::keys ? after_keys_s : after_s)) return;

    plate_ = std::make_unique<Panel>();
    static_cast<Panel&>(*plate_).variation("Tooltip");
    if (owner->tooltip_builder())
        owner->tooltip_builder()(*plate_);
    else
        plate_->add<Label>(owner->tooltip()).variation("TooltipText").wrapped(widest_text);

    Vec2 size{plate_->min_width(), 0};
    size.y = plate_->min_height(size.x);
    const Rect seen = by == By::keys      ? owner->visible_rect()
                      : by == By::pointer ? Rect{at, pointer_size}
                                          : Rect{at - fingertip / 2.0f, fingertip};
    plate_->place({place_beside(seen, by, size, canvas), size});
}

}
