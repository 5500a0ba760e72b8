#include "screens/hud/touch_skin.hpp"

#include "game/settings/settings.hpp"
#include "screens/hud/skill_chip.hpp"
#include "view/kit/canvas_geometry.hpp"
#include "view/kit/icons.hpp"
#include "view/signs/skill_ready_cue.hpp"

#include <fmt/format.h>

namespace qf::touch_skin {

namespace {

constexpr Color gold(0xeac78b), ivory(0xfff1d5), light(0xfde1a3), ink(0x101116);

TextStyle written(float size, Color color) {
    return {.font = Font::heading,
            .size = size,
            .color = color,
            .outline = 2,
            .outline_color = ink.with_alpha(0.96f),
            .align = Align::center};
}

void write(Canvas& canvas, std::string_view text, Vec2 middle, const TextStyle& style) {
    canvas.text(text, {middle.x, combat_hud::baseline(style, {middle, {0, 0}})}, style);
}

using Line = std::vector<Vec2>;
const std::vector<Line>& glyph_of(std::string_view action) {
    static const std::vector<Line> none,
        steps{{{-3, 2}, {-9, -4}, {-3, -10}, {3, -4}},
              {{3, -2}, {9, 4}, {3, 10}, {-3, 4}}},  // two quick steps
        loop{{{-8, 8}, {-3, 2}, {-7, -4}, {-1, -9}, {7, -6}, {8, 1}, {2, 5}, {-3, 2}}},
        beast{{{-7, 9}, {-6, 0}, {-1, -7}, {0, -10}, {3, -7}, {9, -1}, {7, 2}, {1, 1}, {3, 9}}},
        lance{{{-9, 9}, {9, -9}}, {{-8, 3}, {-3, 8}}},
        bars{{{-8, -5}, {8, -5}}, {{-8, 0}, {8, 0}}, {{-8, 5}, {8, 5}}};
    if (action == "dodge") return steps;
    if (action == "capture") return loop;
    if (action == "mount") return beast;
    if (action == "mount_attack") return lance;
    return action == "ui_cancel" ? bars : none;
}

}

Color accent(std::string_view action, SkillKind kind) {
    if (action == "dodge") return Color(0xa5d5d2);
    if (action == "flask") return Color(0xc5cb97);
    return kind == SkillKind::none ? gold : tint_of(kind);
}

void medallion(Canvas& canvas, const Medallion& how) {
    static const Picture enamel = picture("hud/medallion");
    const float radius = how.radius - (how.utility ? 3 : 0);
    auto scope = canvas.push();
    canvas.soft(true);
    canvas.disk(how.center + Vec2(0, 1.5f), radius + 1, ink.with_alpha(0.57f));
    canvas.draw(enamel, {how.center - radius, Vec2(2 * radius)}, {1, 1, 1, how.utility ? 0.78f : 1});
    canvas.arc(how.center, radius - 3, -2.6f, -0.54f, how.accent.with_alpha(0.55f), {.width = 0.9f});
    if (how.active) {
        canvas.disk(how.center, radius - 2, how.accent.with_alpha(0.17f));
        canvas.ring(how.center, radius - 0.8f, light, {.width = 1.4f});
    } else if (!how.utility) {
        canvas.polygon(diamond(how.center - Vec2(0, radius - 2.5f), {2.8f, 1.65f}), gold.with_alpha(0.93f));
    }
}

void stick(Canvas& canvas, Vec2 center, Vec2 knob, bool active) {
    canvas.disk(center, 46, ink.with_alpha(0.42f));
    canvas.ring(center, 46, gold.with_alpha(0.56f), {.width = 1});
    canvas.ring(center, 41, gold.with_alpha(0.27f), {.width = 0.9f});
    for (Vec2 way : {Vec2(0, -1), Vec2(1, 0), Vec2(0, 1), Vec2(-1, 0)})
        canvas.line(center + way * 40.0f, center + way * 45.0f, gold.with_alpha(0.75f), {.width = 1.3f});
    if (active) canvas.line(center, center + knob, gold.with_alpha(0.34f), {.width = 2});
    medallion(canvas, {.center = center + knob, .radius = 16, .accent = gold, .active = active});
    canvas.polygon(diamond(center + knob, Vec2(4)), gold);
}

// A ring shrinks while the skill cools down.
void skill(Canvas& canvas, const Medallion& on, CastSlot slot, const SlotSheet& skill,
           std::string_view sigil) {
    constexpr float icon = 28, least = 0.028f;  // least: a part of a turn that stays visible until the end
    const bool cools = skill.left_s > 0 && settings().display.cooldown_progress;
    draw_skill_mark(canvas, {on.center - icon / 2, Vec2(icon)}, skill, sigil, {1, 1, 1, cools ? 0.34f : 1});
    if (cools) {
        canvas.arc(on.center, on.radius - 3.4f, -pi / 2, -pi / 2 + tau * std::max(skill.cooling(), least),
                   on.accent.mixed(ivory, 0.48f), {.width = 2});
        write(canvas, fmt::format("{:.0f}", std::ceil(skill.left_s)), on.center, written(16, ivory));
    }
    if (slot >= skill_slot_count) return;
    const Vec2 badge = on.center - 13.0f;
    canvas.polygon(diamond(badge, Vec2(7.3f)), ink.with_alpha(0.94f));
    write(canvas, std::to_string(slot + 1), badge, written(9, gold));
}

void command(Canvas& canvas, const Medallion& on, std::string_view action, std::string_view label) {
    auto icon = [&](const Picture& picture, float side) {
        canvas.draw(picture, {on.center - side / 2, Vec2(side)});
    };
    if (action == "attack") return icon(sprites::item_icon("sword", "", 28), 34);
    if (action == "flask") return icon(sprites::icon("ember_flask", 28), 28);
    const float size = label.empty() ? 1.1f : 0.78f;
    const Vec2 middle = on.center - Vec2(0, label.empty() ? 0 : 4);
    for (Line line : glyph_of(action)) {
        for (Vec2& point : line) point = middle + point * size;
        canvas.polyline(line, ink.with_alpha(0.96f), {.width = 3.8f});
        canvas.polyline(line, on.accent.mixed(ivory, 0.42f), {.width = 1.75f});
    }
    if (!label.empty()) write(canvas, label, on.center + Vec2(0, 8), written(8, ivory));
}

void needle(Canvas& canvas, const Medallion& on, Vec2 way) {
    const Vec2 tip = on.center + way * (on.radius + 5), base = tip - way * 5.8f,
               aside = Vec2(-way.y, way.x) * 3.2f;
    const std::array corners{tip, base + aside, base - aside};
    canvas.polygon(corners, light);
}

void sparks(Canvas& canvas, const Medallion& on, float life) {
    const float gone = 1 - life;
    canvas.arc(on.center, on.radius + 2 * gone, -2.7f + gone, -0.4f + gone,
               on.accent.mixed(light, 0.58f).with_alpha(0.82f * life), {.width = 2.2f});
    for (int i = 0; i < 4; ++i) {
        const Vec2 way = direction_at(-pi + 0.81f * static_cast<float>(i));
        canvas.polygon(
            diamond(on.center + way * (0.75f * on.radius + 7 * gone), Vec2(1, 1.8f) * (0.65f + life)),
            light.with_alpha(0.9f * life));
    }
}

}
