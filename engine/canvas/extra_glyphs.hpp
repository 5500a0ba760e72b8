#pragma once

#include "engine/base/geometry.hpp"

#include <span>
#include <vector>

namespace qf {

// A glyph that the fonts lack: closed outlines in hundredths of the type size, with y upwards from the
// baseline. An outline inside another one is a hole if it has the opposite winding.
struct ExtraGlyph {
    char32_t letter;
    float advance;
    std::vector<std::vector<Vec2>> outlines;
};

const ExtraGlyph* extra_glyph(char32_t letter);

}
