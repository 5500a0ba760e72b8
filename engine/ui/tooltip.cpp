#include "engine/ui/tooltip.hpp"

#include "engine/ui/containers.hpp"
#include "engine/ui/label.hpp"

namespace qf::ui {

constexpr double after_s = 0.45, after_keys_s = 0.8;
constexpr float widest_text = 260, gap = 2;
constexpr Vec2 pointer_size{8, 14};

// Nobody has to read twice what stands there already.
static bool tells_more(const Control& control) {
    return control.tooltip_builder() || control.tooltip() != control.shown_text() ||
           !control.shows_whole_text();
}

void Tooltip::step(double real_seconds, Control* owner, std::optional<Vec2> pointer, Vec2 canvas) {
    while (owner && !owner->has_tooltip()) owner = owner->parent();
    if (owner && !tells_more(*owner)) owner = nullptr;
    if (!owner || owner != owner_.get()) hide();
    owner_ = Handle<>(owner);
    waited_s_ += real_seconds;
    if (!owner || plate_ || waited_s_ < (pointer ? after_s : after_keys_s)) return;

    plate_ = std::make_unique<Panel>();
    static_cast<Panel&>(*plate_).variation("Tooltip");
    if (owner->tooltip_builder())
        owner->tooltip_builder()(*plate_);
    else
        plate_->add<Label>(owner->tooltip()).variation("TooltipText").wrapped(widest_text);

    Vec2 size{plate_->least_width(), 0};
    size.y = plate_->least_height(size.x);
    Rect beside = pointer ? Rect{*pointer, pointer_size} : owner->seen_rect();
    Vec2 place{pointer ? beside.end().x : beside.pos.x, beside.end().y + gap};
    if (place.y + size.y > canvas.y) place.y = beside.pos.y - gap - size.y;
    plate_->place({glm::clamp(place, Vec2(0), glm::max(canvas - size, Vec2(0))), size});
}

}
