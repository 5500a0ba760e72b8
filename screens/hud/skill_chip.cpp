#include "screens/hud/skill_chip.hpp"

#include "engine/text/lang.hpp"
#include "game/settings/settings.hpp"
#include "screens/hud/hunter_marks.hpp"
#include "view/kit/icons.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>

namespace qf {

using namespace ProtoTheme;

namespace {

constexpr float side = 24;

}

SkillChip::SkillChip(const HudShown& shown, CastSlot slot) : shown_(shown), slot_(slot) {
    exactly(side + 2, side + 2).stops_pointer(true).tooltip(ProtoLang::pick(shown.hunter.slot(slot).name));
}

void SkillChip::draw(Canvas& canvas, Rect at) const {
    const SlotSheet& skill = shown_.hunter.slot(slot_);
    const CastInput& hands = shown_.input.cast_input;
    const Rect tile{at.pos + 1.0f, Vec2(side)};
    const bool aimed = hands.aims() && hands.pending_slot() == slot_, has_cues = slot_ < skill_slot_count;
    const float ready = has_cues ? shown_.marks.skill_ready_flash(slot_) : 0,
                denied = has_cues ? shown_.input.skill_deny_flash(slot_) : 0;
    const Color frame = aimed ? lumen : skill ? lightened(brass_light, ready) : steel_edge;
    if (aimed || ready > 0) canvas.outline(tile.grown(1), frame.with_alpha(0.8f * (aimed ? 1 : ready)));
    box(recess, frame, 1).draw(canvas, tile);
    if (!skill) return;

    canvas.draw(ProtoSprites::icon(skill.skill_id, side - 2), {tile.pos + 1.0f, Vec2(side - 2)});
    if (skill.left_s > 0 && settings().display.cooldown_progress) draw_cooldown(canvas, tile, skill);
    if (denied > 0) canvas.rect(tile, Color(0xd6394c, 0.5f * denied));
    canvas.text(hands.slot_key_label(slot_, shown_.keys), tile.pos + Vec2(2, 7),
                {.size = size_micro, .color = pale, .outline = 1.5f, .outline_color = shadow_edge});
}

void SkillChip::draw_cooldown(Canvas& canvas, Rect tile, const SlotSheet& skill) const {
    const float height = std::ceil((side - 2) * skill.cooling());
    canvas.rect({tile.pos + Vec2(1, side - 1 - height), {side - 2, height}}, shadow_edge.with_alpha(0.78f));
    canvas.text(skill.left_s < 1 ? fmt::format("{:.1f}", skill.left_s)
                                 : fmt::format("{:.0f}", std::ceil(skill.left_s)),
                tile.center() + Vec2(0, 4),
                {.font = Font::heading,
                 .size = 12,
                 .color = pale,
                 .outline = 1.5f,
                 .outline_color = shadow_edge,
                 .align = Align::center});
}

}
