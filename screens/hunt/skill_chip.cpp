#include "screens/hunt/skill_chip.hpp"

#include "engine/text/lang.hpp"
#include "game/settings/settings.hpp"
#include "view/kit/icons.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>

namespace qf {

using namespace ProtoTheme;

namespace {

constexpr float side = 24;

}

SkillChip::SkillChip(const HuntHud::Shown& shown, CastSlot slot, Press press)
    : shown_(shown), slot_(slot), press_(std::move(press)) {
    exactly(34, 34).stops_pointer(true);
}

float SkillChip::cooldown_share(const SkillDef& skill) const {
    const ProtoPlayer& hunter = shown_.hunter;
    const float left = hunter.cast_slot_cd(slot_),
                whole = std::max({hunter.cooldowns.duration(skill.id), left, 0.01f});
    return slot_ == class_slot ? 1 - hunter.whirl_progress() : left / whole;
}

void SkillChip::draw(Canvas& canvas, Rect at) const {
    const SkillRef skill = shown_.hunter.effective_cast_skill(slot_);
    const CastInput& hands = shown_.input.cast_input;
    const Rect tile{at.pos + Vec2(5, 0), {side, side}};
    const bool aimed = hands.pending_slot() == slot_ && !hands.buffered_hold(),
               has_cues = slot_ < skill_slot_count;
    const float ready = has_cues ? shown_.marks.skill_ready_flash(slot_) : 0,
                denied = has_cues ? shown_.input.skill_deny_flash(slot_) : 0;
    const Color frame = aimed ? lumen : skill ? lightened(brass_light, ready) : steel_edge;
    if (aimed || ready > 0) canvas.outline(tile.grown(1), frame.with_alpha(0.8f * (aimed ? 1 : ready)));
    box(recess, frame, 1).draw(canvas, tile);
    if (!skill) return;

    canvas.draw(ProtoSprites::icon(skill->id, side - 2), {tile.pos + 1.0f, Vec2(side - 2)});
    if (shown_.hunter.cast_slot_cd(slot_) > 0 && settings().display.cooldown_progress)
        draw_cooldown(canvas, tile, *skill);
    if (denied > 0) canvas.rect(tile, Color(0xd6394c, 0.5f * denied));
    canvas.text(hands.slot_key_label(slot_, shown_.keys), tile.pos + Vec2(2, 7),
                {.size = size_micro, .color = pale, .outline = 1.5f, .outline_color = shadow_edge});
    const TextStyle small{.size = 7, .color = dim, .align = Align::center};
    const Bilingual& name = skill->short_name.en.empty() ? skill->name : skill->short_name;
    canvas.text(shortened(ProtoLang::pick(name), small, 34), at.pos + Vec2(17, 32), small);
}

void SkillChip::draw_cooldown(Canvas& canvas, Rect tile, const SkillDef& skill) const {
    const float left = shown_.hunter.cast_slot_cd(slot_),
                height = std::ceil((side - 2) * cooldown_share(skill));
    canvas.rect({tile.pos + Vec2(1, side - 1 - height), {side - 2, height}}, shadow_edge.with_alpha(0.78f));
    canvas.text(left < 1 ? fmt::format("{:.1f}", left) : fmt::format("{:.0f}", std::ceil(left)),
                tile.center() + Vec2(0, 4),
                {.font = Font::heading,
                 .size = 12,
                 .color = pale,
                 .outline = 1.5f,
                 .outline_color = shadow_edge,
                 .align = Align::center});
}

}
