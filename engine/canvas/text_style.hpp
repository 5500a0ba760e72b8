#pragma once

#include "engine/base/color.hpp"
#include "engine/base/geometry.hpp"

#include <string>
#include <string_view>
#include <vector>

namespace qf {

enum class Font { body, heading };
enum class Align { left, center, right };

struct TextStyle {
    Font font = Font::body;
    float size = 9;  // in canvas pixels; letters are drawn at the window's own resolution
    Color color;
    float outline = 0;  // its width
    Color outline_color{0, 0, 0, 1};
    Align align = Align::left;
    float line_spacing = 0;  // added to the font's own line height
};

// Heights above and below the baseline, and the distance between lines.
struct TextMetrics {
    float ascent, descent, line_height;
};
TextMetrics metrics(const TextStyle& style);

float text_width(std::string_view text, const TextStyle& style);

// Breaks a text at spaces so that no line is wider than `width`; longer words are broken anywhere. If there
// are more than `max_lines`, the last one ends in an ellipsis.
std::vector<std::string> wrapped(std::string_view text, const TextStyle& style, float width,
                                 int max_lines = 1000);

// Shortens the text with an ellipsis if it is wider than `width`.
std::string shortened(std::string_view text, const TextStyle& style, float width);

}
