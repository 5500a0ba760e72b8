/*
 * Draws a skill's symbol from the text that names its style. Each style is turned once into line
 * segments in a circle of radius 1 and kept; drawing scales and moves a copy of them. A style is
 * looked up first as a theme and then as a built-in mark, with an optional variant number after a
 * colon.
 */
#include "view/signs/spell_mark.hpp"

#include "game/content/load.hpp"
#include "game/skills/spell_sigil.hpp"

#include <charconv>
#include <map>
#include <optional>

namespace qf {

namespace {

struct Mark {
    std::vector<Vec2> segments;  // pairs of points in a circle of radius 1
    std::optional<Color> accent;

    void add(const SigilPaths& paths, const Transform& turned = {}) {
        for (const auto& path : paths)
            for (std::size_t i = 1; i < path.size(); ++i)
                for (const auto& [x, y] : {path[i - 1], path[i]}) segments.push_back(turned({x, y}));
    }
};

// Variants differ by the pattern of ticks on the rim, and by how the mark within them is turned.
Mark variant_of(const SigilPaths& paths, int variant) {
    constexpr int ticks = 7;
    constexpr float shrunk = 0.68f, tick_from = 0.8f;
    // `variant` starts at 1. The remainder picks the pattern, which is never 0, and each of its
    // bits sets one tick: 5, binary 101, sets ticks 0 and 2. The quotient gives the orientation.
    const int pattern = 1 + (variant - 1) % spell_sigil::etchings,
              orientation = (variant - 1) / spell_sigil::etchings;
    Mark mark;
    mark.add(paths, Transform::turn(static_cast<float>(orientation) * tau / spell_sigil::orientations) *
                        Transform::scale(Vec2(shrunk)));
    for (int i = 0; i < ticks; ++i) {
        if (!(pattern >> i & 1)) continue;
        const Vec2 outward = direction_at((static_cast<float>(i) + 0.5f) * tau / ticks);
        mark.segments.push_back(outward * tick_from);
        mark.segments.push_back(outward);
    }
    return mark;
}

Mark make_mark(std::string_view style) {
    static const auto built_in = load_content<std::map<std::string, SigilPaths, std::less<>>>("spell_marks");
    Mark mark;
    if (const IndicatorTheme* theme = spell_sigil::theme(style)) {
        mark.add(theme->paths);
        mark.accent = Color::from_hex(theme->accent, Color());
        return mark;
    }
    const std::size_t colon = std::min(style.find(':'), style.size());
    const auto found = built_in.find(style.substr(0, colon));
    // An unknown name gives an empty mark, which `draw_spell_mark` skips.
    if (found == built_in.end()) return mark;
    int variant = 0;
    // Text that isn't a number leaves `variant` at 0, which means the plain mark.
    if (colon < style.size()) std::from_chars(style.data() + colon + 1, style.data() + style.size(), variant);
    if (variant > 0) return variant_of(found->second, variant);
    mark.add(found->second);
    return mark;
}

const Mark& mark_of(std::string_view style) {
    static std::map<std::string, Mark, std::less<>> made;
    auto found = made.find(style);
    // Inserting into a `std::map` doesn't move its elements, so references handed out earlier stay
    // valid.
    return found != made.end() ? found->second : made.emplace(style, make_mark(style)).first->second;
}

}

void draw_spell_mark(Canvas& canvas, Vec2 center, float radius, std::string_view style, Color tint) {
    const Mark& mark = mark_of(style);
    if (radius <= 0 || mark.segments.empty()) return;
    std::vector<Vec2> segments = mark.segments;
    for (Vec2& point : segments) point = center + point * radius;
    const float width = glm::clamp(radius * 0.14f, 0.9f, 1.6f);
    canvas.segments(segments, sign_outline.with_alpha(0.91f * tint.a), {.width = width + 1.8f});
    // The accent takes over the tint's alpha first, so mixing changes the colour but not the
    // opacity.
    const Color ink = mark.accent ? tint.mixed(mark.accent->with_alpha(tint.a), 0.67f) : tint;
    canvas.segments(segments, ink, {.width = width});
}

}
