#pragma once

#include "engine/base/geometry.hpp"

#include <cstdint>
#include <span>
#include <vector>

namespace qf {

// Twice the area inside an outline; negative when it goes round the other way.
float doubled_signed_area(std::span<const Vec2> outline);

// Triangles that fill an outline whose edges don't cross, as indices of its points.
std::vector<std::uint32_t> triangulated(std::span<const Vec2> outline);

}
