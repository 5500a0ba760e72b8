#include "screens/hud/hotbar.hpp"

#include "screens/hud/flask_button.hpp"
#include "screens/hud/run_lines.hpp"
#include "screens/hud/skill_chip.hpp"

#include <fmt/format.h>

namespace qf {

using ui::Anchor;

Hotbar::Hotbar(const HudContext& context) : HudPart(context), compact_(context.layout == HudLayout::compact) {
    constexpr float pitch = 40;
    stops_pointer(true);
    add<FlaskButton>(context)
        .named("EmberFlask")
        .anchored(Anchor::point({0, 0}, compact_ ? Vec2(4, 4) : Vec2(6, 5)));
    Vec2 at(46, 5);
    for (CastSlot slot = 0; slot < skill_slot_count; ++slot, at.x += pitch) {
        SkillChip& chip = add<SkillChip>(context, slot).named(fmt::format("Slot{}", slot + 1));
        chip.anchored(Anchor::point({0, 0}, at));
        chips_[static_cast<std::size_t>(slot)] = &chip;
    }
    if (compact_) {
        step();
        return;
    }
    exactly(280, 69);
    add<ChargeLine>(context).anchored(Anchor::point({0, 0}, {46, 43}));
    if (!context.hunter.hosted)
        add<RunSummary>(context).named("RunSummary").anchored(Anchor::point({0, 0}, {6, 54}));
}

void Hotbar::step() {
    if (!compact_) return;
    Assigned assigned;
    for (CastSlot slot = 0; slot < skill_slot_count; ++slot)
        assigned[static_cast<std::size_t>(slot)] = static_cast<bool>(context.hunter.slot(slot));
    if (packed_ != assigned) pack(assigned);
}

void Hotbar::pack(const Assigned& assigned) {
    packed_ = assigned;
    Vec2 at(40, 3);
    for (std::size_t slot = 0; slot < assigned.size(); ++slot) {
        chips_[slot]->show(assigned[slot]);
        chips_[slot]->anchored(Anchor::point({0, 0}, at));
        if (assigned[slot]) at.x += combat_hud::desktop_chip_pitch;
    }
    exactly(at.x > 40 ? at.x + 3 : 34, 29);
}

void Hotbar::draw_over(Canvas& canvas, Rect at) const {
    if (!compact_)
        canvas.rect({at.pos + Vec2(40, 7), {1, 31}}, combat_hud::bevel);
    else if (at.size.x > 34)
        canvas.rect({at.pos + Vec2(35, 5), {1, 19}}, combat_hud::bevel);
}

}
