#pragma once

#include "engine/base/geometry.hpp"

#include <span>
#include <vector>

namespace qf {

// A sign that the fonts lack, drawn by ourselves: closed outlines in hundredths of the type size, y upwards
// from the base line. An outline inside another that goes round the other way is a hole.
struct Sign {
    char32_t letter;
    float advance;
    std::vector<std::vector<Vec2>> outlines;
};

const Sign* sign(char32_t letter);

}
