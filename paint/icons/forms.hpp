#pragma once

#include "paint/toolbox/relief.hpp"

// Helpers for the shapes of signs.
namespace qf::paint::icons {

// Adds a shape. If its ramp is one of light, without dark creases, the shape emits light; otherwise it has a
// lit and a shaded side.
ReliefLayer& form(Relief& relief, Shape shape, const Ramp& ramp, float bevel = 3, float lift = 0);

Shape path(const std::vector<Vec2>& points, float radius_from, float radius_to);  // a bent limb
Shape spikes(Vec2 center, int count, float outer, float inner, float degrees = -90);

using Tone = std::function<float(Vec2)>;
Tone halves(float x, float lit = 1, float shaded = -1);             // two facets, side by side
Tone stripes(float width, float lit = 0.8f, float shaded = -0.6f);  // like wound cord, from top to bottom

}
