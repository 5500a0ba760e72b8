#include "screens/panels/skill_icon.hpp"

#include "game/hunter/buffs.hpp"
#include "view/kit/icons.hpp"
#include "view/kit/theme.hpp"

#include <numbers>

namespace qf {

namespace {

enum class Ink : std::uint8_t { accent, core, faint };

// A drawing of whole pixels in a square of 16.
class PixelDrawing {
public:
    void dot(Vec2 at, Ink ink) {
        const Vec2 pixel(std::round(at.x), std::round(at.y));
        const Rect square{{0, 0}, Vec2(skill_icon_side)};
        if (square.contains(pixel)) pixels_.push_back({pixel, ink});
    }
    void line(Vec2 from, Vec2 to, Ink ink) {
        const float steps = std::max({std::abs(to.x - from.x), std::abs(to.y - from.y), 1.0f});
        for (float i = 0; i <= steps; ++i) dot(from + (to - from) * (i / steps), ink);
    }
    void path(std::initializer_list<Vec2> points, Ink ink) {
        for (const Vec2* next = points.begin() + 1; next != points.end(); ++next) line(next[-1], *next, ink);
    }
    void arc(Vec2 center, Vec2 radius, Ink ink, float from = 0, float to = 2 * std::numbers::pi_v<float>) {
        const float steps = std::max(10.0f, std::floor(8 * std::max(radius.x, radius.y)));
        for (float i = 0; i <= steps; ++i) {
            const float angle = from + (to - from) * i / steps;
            dot(center + Vec2(std::cos(angle), std::sin(angle)) * radius, ink);
        }
    }
    void disk(Vec2 center, float radius, Ink ink) {
        for (float y = -radius; y <= radius; ++y)
            for (float x = -radius; x <= radius; ++x)
                if (glm::length(Vec2(x, y)) <= radius + 0.2f) dot(center + Vec2(x, y), ink);
    }
    void draw(Canvas& canvas, Vec2 at, Color accent, float alpha) const {
        const std::array<Color, 3> inks{accent, accent.mixed(Color(1, 1, 1), 0.55f),
                                        accent.with_alpha(0.45f)};
        for (const auto& [pixel, ink] : pixels_) {
            const Color color = inks[static_cast<std::size_t>(ink)];
            canvas.rect({at + pixel, {1, 1}}, color.with_alpha(color.a * alpha));
        }
    }

private:
    std::vector<std::pair<Vec2, Ink>> pixels_;
};

PixelDrawing drawing_of(std::string_view kind) {
    using enum Ink;
    PixelDrawing d;
    if (kind == "projectile") {
        d.line({2, 8}, {7, 8}, accent);
        for (float y : {6.0f, 10.0f}) d.line({3, y}, {6, y}, faint);
        d.disk({11, 8}, 2, accent);
        d.dot({11, 8}, core);
        d.dot({12, 7}, core);
    } else if (kind == "nova") {
        d.arc({8, 8}, Vec2(4.6f), accent);
        d.disk({8, 8}, 1, core);
        for (float out : {1.0f, 13.0f}) {
            d.line({8, out}, {8, out + 1}, core);
            d.line({out, 8}, {out + 1, 8}, core);
        }
        for (Vec2 corner : {Vec2(3, 3), Vec2(12, 3), Vec2(3, 12), Vec2(12, 12)}) d.dot(corner, faint);
    } else if (kind == "cone") {
        d.line({2, 8}, {12, 8}, faint);
        for (float y : {3.0f, 13.0f}) d.line({2, 8}, {13, y}, accent);
        d.arc({2, 8}, Vec2(11), core, -0.4f, 0.4f);
    } else if (kind == "melee_arc") {
        d.arc({5, 8}, Vec2(5), faint, -0.8f, 0.8f);
        d.arc({5, 8}, Vec2(6.2f), accent, -0.95f, 0.95f);
        d.line({12, 8}, {13, 8}, core);
    } else if (kind == "melee_sequence") {
        for (float i = 0; i < 3; ++i) d.line({2 + 3 * i, 12}, {7 + 3 * i, 3}, i == 2 ? core : accent);
    } else if (kind == "dash_strike") {
        d.line({2, 8}, {11, 8}, accent);
        for (float y : {5.0f, 11.0f}) {
            d.line({12, 8}, {9, y}, accent);
            d.line({2, y}, {5, y}, faint);
        }
        d.dot({13, 8}, core);
    } else if (kind == "buff") {
        d.path({{3, 13}, {8, 8}, {13, 13}}, faint);
        d.path({{3, 9}, {8, 4}, {13, 9}}, accent);
        d.dot({8, 2}, core);
    } else if (kind == "ground_burst") {
        for (Vec2 from : {Vec2(12, 1), Vec2(2, 12), Vec2(13, 12)}) d.line(from, {7, 10}, accent);
        d.disk({7, 10}, 1, core);
    } else if (kind == "field") {
        d.arc({8, 11}, {5.5f, 2.6f}, accent);
        d.arc({8, 11}, {3.2f, 1.4f}, faint);
        d.disk({6, 6}, 1, core);
        d.dot({9, 4}, core);
        d.dot({11, 7}, faint);
    } else if (kind == "chain") {
        d.path({{2, 11}, {6, 6}, {9, 10}, {13, 4}}, accent);
        for (Vec2 joint : {Vec2(2, 11), Vec2(6, 6), Vec2(9, 10), Vec2(13, 4)}) d.disk(joint, 1, core);
    } else if (kind == "keystone") {
        d.path({{8, 5}, {11, 8}, {8, 11}, {5, 8}, {8, 5}}, faint);
        d.path({{8, 2}, {14, 8}, {8, 14}, {2, 8}, {8, 2}}, accent);
        d.dot({8, 8}, core);
    } else {
        d.arc({8, 8}, Vec2(3.4f), accent);
        d.dot({8, 8}, faint);
    }
    return d;
}

const PixelDrawing& kind_icon(std::string_view kind) {
    static std::map<std::string_view, PixelDrawing> drawn;  // kinds are words that live for good
    auto found = drawn.find(kind);
    return found != drawn.end() ? found->second : drawn.emplace(kind, drawing_of(kind)).first->second;
}

}

Color status_colour(Status status) {
    switch (status) {
        case Status::chill: return Color(0x7fe7ff);
        case Status::ignite: return Color(0xff9a3c);
        case Status::bleed: return Color(0xff6b6b);
        case Status::expose: return Color(0xcf9dff);
        case Status::stagger: break;
    }
    return Color(0xffd166);
}

Color skill_accent(const SkillDef& skill) {
    if (!skill.params.form.empty()) return form_accent(skill.params.form);
    if (skill.params.element != Element::none) return row_of(skill.params.element).colour;
    if (!skill.applies.empty()) return status_colour(skill.applies.front());
    return skill_kind(skill) == "keystone" ? theme::good : theme::pale;
}

std::string_view skill_kind(const SkillDef& skill) {
    if (skill.is_active()) return word_of(skill.kind);
    const bool takes = std::ranges::any_of(skill.stat_mods, [](const StatMod& mod) { return mod.value < 0; });
    return takes ? "keystone" : "passive";
}

Picture painted_icon(const SkillDef& skill) { return sprites::icon(skill.id, skill_icon_side); }

void draw_skill_icon(Canvas& canvas, Vec2 at, const SkillDef& skill, float alpha) {
    const Picture icon = painted_icon(skill);
    if (icon)
        canvas.draw(icon, {at, icon.size}, Color(1, 1, 1, alpha));
    else
        kind_icon(skill_kind(skill)).draw(canvas, at, skill_accent(skill), alpha);
}

void draw_lock(Canvas& canvas, Vec2 at) {
    constexpr Color stone(0.82f, 0.78f, 0.68f), keyhole(0.45f, 0.42f, 0.36f);
    canvas.rect({at + Vec2(2, 4), {5, 4}}, stone);
    canvas.rect({at + Vec2(4, 5), {1, 1}}, keyhole);
    canvas.rect({at + Vec2(3, 1), {3, 1}}, stone);
    for (float x : {2.0f, 6.0f}) canvas.rect({at + Vec2(x, 2), {1, 2}}, stone);
}

}
