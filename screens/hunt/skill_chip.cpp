#include "screens/hunt/skill_chip.hpp"

#include "engine/text/lang.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>

namespace qf {

using namespace ProtoTheme;

namespace {

constexpr float side = 24;

Color colour_of(const SkillDef& skill) {
    static const std::map<std::string_view, Color> colours{
        {"ember", Color(0xff853d)},  {"fire", Color(0xff853d)},  {"frost", Color(0x83d7ee)}, {"storm", Color(0x859cff)},
        {"arcane", Color(0xb18aff)}, {"umbral", Color(0xae66c6)}, {"steel", Color(0xc9d2da)}, {"venom", Color(0xa2bb52)},
        {"blood", Color(0xea5071)},  {"earth", Color(0xad8761)},  {"arrow", Color(0xd5ec85)}};
    auto found = colours.find(skill.params.element);
    return found == colours.end() ? gold : found->second;
}

// Says what a skill does by its shape.
void draw_sign(Canvas& canvas, const SkillDef& skill, Vec2 middle, Color color) {
    const Color bright = lightened(color, 0.55f);
    switch (skill.kind) {
        case SkillKind::melee_arc:
        case SkillKind::melee_sequence:
            canvas.arc(middle - Vec2(4, 0), 8, -1.2f, 1.2f, color, {.width = 4});
            return canvas.arc(middle - Vec2(4, 0), 9, -0.9f, 0.9f, bright, {.width = 1.5f});
        case SkillKind::cone:
            for (float way : {-0.5f, 0.0f, 0.5f})
                canvas.line(middle - Vec2(7, 0), middle - Vec2(7, 0) + direction_at(way) * 14.0f, way == 0 ? bright : color, {.width = 2.5f});
            return;
        case SkillKind::nova:
            canvas.ring(middle, 8, color, {.width = 2});
            return canvas.disk(middle, 3, bright);
        case SkillKind::projectile:
        case SkillKind::projectile_fan:
            canvas.line(middle + Vec2(-8, 5), middle + Vec2(3, -2), color, {.width = 2.5f});
            return canvas.disk(middle + Vec2(4, -3), 4, bright);
        case SkillKind::chain: {
            const std::array<Vec2, 4> bolt{middle + Vec2(3, -9), middle + Vec2(-3, 0), middle + Vec2(3, 0), middle + Vec2(-3, 9)};
            canvas.polyline(bolt, color, {.width = 3.5f});
            return canvas.polyline(bolt, bright, {.width = 1.2f});
        }
        case SkillKind::dash_strike:
            for (float x : {-6.0f, 0.0f, 6.0f}) {
                const std::array<Vec2, 3> arrow{middle + Vec2(x - 3, -6), middle + Vec2(x + 2, 0), middle + Vec2(x - 3, 6)};
                canvas.polyline(arrow, x > 0 ? bright : color, {.width = 2});
            }
            return;
        case SkillKind::field:
        case SkillKind::ground_burst:
            canvas.line(middle + Vec2(6, -9), middle + Vec2(0, 1), color, {.width = 3});
            canvas.disk(middle + Vec2(0, 2), 3, bright);
            return canvas.ring(middle + Vec2(0, 4), 7, color, {.width = 1.5f});
        default:
            canvas.polygon(std::array{middle + Vec2(0, -9), middle + Vec2(6, 0), middle + Vec2(0, 9), middle + Vec2(-6, 0)}, color);
            return canvas.disk(middle, 2.5f, bright);
    }
}

}

SkillChip::SkillChip(const ProtoPlayer& hunter, PlayerInput& input, CastSlot slot, Press press)
    : hunter_(hunter), input_(input), slot_(slot), press_(std::move(press)) {
    exactly(34, 34).stops_pointer(true);
}

float SkillChip::cooldown_share(const SkillDef& skill) const {
    const float left = hunter_.cast_slot_cd(slot_), whole = std::max({hunter_.cooldowns.duration(skill.id), left, 0.01f});
    return slot_ == class_slot ? 1 - hunter_.whirl_progress() : left / whole;
}

void SkillChip::draw(Canvas& canvas, Rect at) const {
    const SkillRef skill = hunter_.effective_cast_skill(slot_);
    const Rect tile{at.pos + Vec2(5, 0), {side, side}};
    const bool aimed = input_.cast_input.pending_slot() == slot_;
    ui::Box plate = box(recess, !skill ? steel_edge : aimed ? lumen : darkened(colour_of(*skill), 0.35f), 1, 0, aimed ? 2.0f : 1.0f);
    plate.draw(canvas, tile);
    if (!skill) return;

    draw_sign(canvas, *skill, tile.center(), colour_of(*skill));
    if (const float left = hunter_.cast_slot_cd(slot_); left > 0) {
        const float height = std::ceil((side - 2) * cooldown_share(*skill));
        canvas.rect({tile.pos + Vec2(1, side - 1 - height), {side - 2, height}}, shadow_edge.with_alpha(0.78f));
        canvas.text(left < 1 ? fmt::format("{:.1f}", left) : fmt::format("{:.0f}", std::ceil(left)), tile.center() + Vec2(0, 4),
                    {.font = Font::heading, .size = 12, .color = pale, .outline = 1.5f, .outline_color = shadow_edge, .align = Align::center});
    }
    if (const float denied = slot_ < skill_slot_count ? input_.skill_deny_flash(slot_) : 0; denied > 0)
        canvas.rect(tile, Color(0xd6394c, 0.5f * denied));
    canvas.text(key_, tile.pos + Vec2(2, 7), {.size = size_micro, .color = pale, .outline = 1.5f, .outline_color = shadow_edge});
    const TextStyle small{.size = 7, .color = dim, .align = Align::center};
    const Bilingual& name = skill->short_name.en.empty() ? skill->name : skill->short_name;
    canvas.text(shortened(ProtoLang::pick(name), small, 34), at.pos + Vec2(17, 32), small);
}

}
