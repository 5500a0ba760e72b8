#pragma once

#include "engine/base/geometry.hpp"

#include <functional>
#include <vector>

// Flat shapes for reliefs. Each returns the distance of a point from its edge, negative inside.
namespace qf::paint {

using Shape = std::function<float(Vec2)>;

Shape disc(Vec2 center, float radius);
Shape oval(Vec2 center, Vec2 radius);
Shape limb(Vec2 from, Vec2 to, float radius_from, float radius_to);
Shape polygon(std::vector<Vec2> corners, float round = 0);
// Degrees are clockwise from the right.
Shape arc(Vec2 center, float radius, float half_width, float from_degrees, float to_degrees);
Shape horn(Vec2 center, float radius, float from_degrees, float to_degrees, float width_from, float width_to);

Shape both(Shape a, Shape b);
Shape cut(Shape from, Shape hole);
Shape within(Shape a, Shape b);
Shape grown(Shape shape, float by);
Shape melted(Shape a, Shape b, float softness);

}
