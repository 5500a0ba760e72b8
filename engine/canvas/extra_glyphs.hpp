#pragma once

#include "engine/base/geometry.hpp"

#include <span>
#include <vector>

namespace qf {

// A glyph that the fonts lack, drawn by ourselves: closed outlines in hundredths of the type size, y upwards
// from the base line. An outline inside another that goes round the other way is a hole.
struct ExtraGlyph {
    char32_t letter;
    float advance;
    std::vector<std::vector<Vec2>> outlines;
};

const ExtraGlyph* extra_glyph(char32_t letter);

}
