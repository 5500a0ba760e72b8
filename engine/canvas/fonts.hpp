#pragma once

#include "engine/canvas/text_style.hpp"

#include <cstdint>
#include <vector>

namespace qf {

// A letter in window pixels.
struct LetterPixels {
    Vec2i corner{0, 0}, size{0, 0};  // `corner` is relative to the pen, y downwards
    std::vector<std::uint8_t> coverage;
};

// These lengths are multiples of the type size.
float letter_advance(Font font, char32_t letter);
struct FontLines {
    float ascent, descent, line_height;
};
const FontLines& font_lines(Font font);

// `size` and `outline` are in window pixels; `subpixel_x` is the fraction of a pixel in the pen's position.
LetterPixels letter_pixels(Font font, char32_t letter, float size, float outline, float subpixel_x);

}
