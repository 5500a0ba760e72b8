#pragma once

#include "engine/canvas/canvas.hpp"

// What burns, glows and drifts around a thing that stands in the showroom. It hangs on that thing's own
// points, and on the moment alone: after `showroom_loop_s` it begins again without a jump.
namespace qf {

inline constexpr float showroom_loop_s = 5;

void draw_pool(Canvas& canvas, Vec2 center, Vec2 radii, Color color);  // soft light or shadow
void draw_gate_light(Canvas& canvas, const Rect& gate, float time_s);
void draw_shrine_light(Canvas& canvas, const Rect& shrine, float time_s);

}
