/*
 * Lays out text and records one quad for each visible letter, with its picture taken from the
 * glyph cache. text() applies the alignment and calls letters() for the outline and again for the
 * filling, and text_lines() places each line through text().
 */
#include "engine/base/utf8.hpp"
#include "engine/canvas/canvas.hpp"
#include "engine/canvas/gpu.hpp"
#include "engine/canvas/recording.hpp"

#include <algorithm>
#include <cmath>

namespace qf {

void Canvas::text(std::string_view text, Vec2 place, const TextStyle& style) {
    if (style.align != Align::left)
        place.x -= text_width(text, style) * (style.align == Align::center ? 0.5f : 1.0f);
    // All outlines first, so that none covers a neighbouring letter.
    if (style.outline > 0) letters(text, place, style, style.outline, style.outline_color);
    letters(text, place, style, 0, style.color);
}

// Letters are rendered at the size at which the window shows them. Upright text is aligned to whole pixels
// vertically and to quarters of a pixel horizontally.
void Canvas::letters(std::string_view text, Vec2 place, const TextStyle& style, float outline, Color color) {
    const Transform& at = state_.transform;
    constexpr float tallest = 512;  // larger text is enlarged from this size
    // Size 16 shown at 2 is rendered 32 pixels high. Size 300 would need 600, so it is rendered at
    // 512 and the quad enlarges it.
    float shown = glm::length(at.x) * window_scale_, scale = std::min(shown, tallest / style.size);
    // Written as a negation so that a size that is not a number is rejected too, along with text
    // below one pixel.
    if (!(style.size * scale >= 1)) return;
    bool upright = at.x.y == 0 && at.y.x == 0 && at.x.x > 0 && at.x.x == at.y.y && scale == shown;
    Vec2 start = at(place) * window_scale_;
    start.y = std::round(start.y);

    PackedVertex corner = filled(color);
    corner.look |= static_cast<std::uint8_t>(Look::picture) | soft_pixels;
    corner.layer = Pages::letters;
    float advanced = 0;
    while (!text.empty()) {
        char32_t letter = utf8::next(text);
        float pen = advanced * style.size;
        // Added before blanks are skipped, so that spaces still move the pen.
        advanced += letter_advance(style.font, letter);
        if (letter <= ' ') continue;

        Vec2 spot(start.x + pen * scale, start.y);
        // At x = 10.6 the quad starts at pixel 10 and the glyph is rendered half a pixel further
        // right.
        float subpixel_x = upright ? std::floor((spot.x - std::floor(spot.x)) * 4) / 4 : 0;
        spot.x = std::floor(spot.x);
        const Glyphs::Glyph& glyph =
            recording_.gpu.glyphs.find(style.font, letter, style.size * scale, outline * scale, subpixel_x);
        if (glyph.size.x <= 0) continue;
        Transform to = upright
                           ? Transform::scale(Vec2(1 / window_scale_)) * Transform::move(spot)
                           : at * Transform::move(place + Vec2(pen, 0)) * Transform::scale(Vec2(1 / scale));
        corner.region = packed(Rect{glyph.place, glyph.size});
        quad(to, {glyph.corner, glyph.size}, {glyph.place, glyph.size}, corner);
    }
}

void Canvas::text_lines(std::span<const std::string> lines, Rect into, const TextStyle& style) {
    TextMetrics height = metrics(style);
    float share = style.align == Align::left ? 0.0f : style.align == Align::center ? 0.5f : 1.0f;
    // Text is placed by its base line, hence the ascent. The height of `into` doesn't limit the
    // number of lines.
    Vec2 place(into.pos.x + into.size.x * share, into.pos.y + height.ascent);
    for (const std::string& line : lines) {
        text(line, place, style);
        place.y += height.line_height;
    }
}

}
