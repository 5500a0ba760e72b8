#pragma once

#include "engine/canvas/text_style.hpp"

#include <cstdint>
#include <vector>

namespace qf {

// A letter as pixels of the window.
struct LetterPixels {
    Vec2i corner{0, 0}, size{0, 0};  // the corner lies as far from the pen, y downwards
    std::vector<std::uint8_t> coverage;
};

// Shares of the type size.
float letter_advance(Font font, char32_t letter);
struct FontLines {
    float ascent, descent, line_height;
};
const FontLines& font_lines(Font font);

// `size` and `outline` count window pixels; `subpixel_x` is the part of a pixel by which the pen stands
// further right.
LetterPixels letter_pixels(Font font, char32_t letter, float size, float outline, float subpixel_x);

}
