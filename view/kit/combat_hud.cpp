#include "view/kit/combat_hud.hpp"

#include "game/settings/settings.hpp"

#include <fmt/format.h>

#include <cmath>

namespace qf::combat_hud {

using namespace theme;

bool uses_desktop_compact(bool touch) { return !touch && settings().display.compact_hud; }

// --- plates ---

ui::Box plate_style(float margin, Color accent, bool touch) {
    constexpr float touch_plate_alpha = 0.7f;
    if (touch)
        return box(Color(0x15151b, touch_plate_alpha), brass_light.mixed(accent, 0.34f).with_alpha(0.62f), 3,
                   margin);
    return box(steel, steel_edge.mixed(accent, 0.36f), 3, margin);
}

void draw_plain_plate(Canvas& canvas, Rect at, Color accent, bool touch) {
    const Vec2 below(2, at.size.y);
    canvas.rect({at.pos + below, {at.size.x - 4, 1}}, shadow_edge.with_alpha(touch ? 0.55f : 1));
    plate_style(0, accent, touch).draw(canvas, at);
}

void draw_plate(Canvas& canvas, Rect at, Color accent, bool touch) {
    draw_plain_plate(canvas, at, accent, touch);
    const Vec2 last = at.size - 1.0f;
    auto line = [&](float x, float y, float width, Color color) {
        canvas.rect({at.pos + Vec2(x, y), {width, 1}}, color);
    };
    const Color tick = brass_shade.mixed(accent, 0.72f), rivet = brass_shade.mixed(accent, 0.45f);
    line(8, 1, last.x - 15, bevel);
    line(5, last.y - 1, last.x - 9, bevel);
    line(3, 2, 10, tick);
    line(last.x - 12, 2, 10, tick);
    line(3, last.y - 3, 1, rivet);
    line(last.x - 3, last.y - 3, 1, rivet);
}

// --- gauges ---

void draw_channel(Canvas& canvas, Rect at) {
    canvas.rect(at.grown(1), channel_lip);
    canvas.rect(at, recess);
}

void draw_enamel(Canvas& canvas, Rect at, Color tint) {
    constexpr std::array heights{3, 4, 5, 7, 8, 10, 15};
    static const auto glosses = [&] {
        std::array<Picture, heights.size()> all;
        for (std::size_t i = 0; i < all.size(); ++i)
            all[i] = picture(fmt::format("hud/gloss/{}", heights[i]));
        return all;
    }();
    if (at.size.x <= 0) return;
    canvas.rect(at, tint);
    for (std::size_t i = 0; i < heights.size(); ++i)
        if (static_cast<float>(heights[i]) == at.size.y) canvas.tile(glosses[i], at);
}

// The filling ends in a light and a dark line, which stand out from any background, even without colours.
void draw_gauge(Canvas& canvas, Rect well, float filled, Color tint) {
    constexpr Color light(0xfffbea, 0.75f), dark(0x1c1648);
    const float width = std::ceil(well.size.x * filled);
    draw_enamel(canvas, {well.pos, {width, well.size.y}}, tint);
    if (width < 4 || filled >= 1) return;
    canvas.rect({well.pos + Vec2(width - 2, 0), {1, well.size.y}}, light);
    canvas.rect({well.pos + Vec2(width - 1, 0), {1, well.size.y}}, dark);
}

// --- texts ---

TextStyle text_style(Color color, bool touch, float size) {
    return {.size = touch ? touch_text_size : size,
            .color = color,
            .outline = touch ? 2.0f : 1.0f,
            .outline_color = shadow_edge};
}

float baseline(const TextStyle& style, Rect at) {
    const TextMetrics font = metrics(style);
    return std::round(at.center().y + (font.ascent - font.descent) / 2);
}

void draw_fitted(Canvas& canvas, std::string_view text, Rect well, float most) {
    constexpr float least = 7;
    const Rect inside = well.grown(-1);
    TextStyle style{.font = Font::heading,
                    .size = most,
                    .color = pale,
                    .outline = 1,
                    .outline_color = shadow_edge,
                    .align = Align::center};
    while (style.size > least &&
           (metrics(style).line_height > inside.size.y + 2 || text_width(text, style) > inside.size.x - 4))
        --style.size;
    canvas.text(text, {inside.center().x, baseline(style, inside)}, style);
}

}
