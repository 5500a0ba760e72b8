#pragma once

#include "engine/base/geometry.hpp"

#include <cstdint>
#include <span>
#include <vector>

namespace qf {

// Twice the area inside an outline; the sign depends on its winding.
float doubled_signed_area(std::span<const Vec2> outline);

// Triangles that fill an outline, as indices of its points. The outline mustn't cross itself.
std::vector<std::uint32_t> triangulated(std::span<const Vec2> outline);

}
