#pragma once

#include "engine/canvas/canvas.hpp"

// Flames, glow and particles around a piece in the showroom. They depend only on the piece's place and on the
// time, and repeat after `showroom_loop_s` without a jump.
namespace qf {

inline constexpr float showroom_loop_s = 5;

void draw_pool(Canvas& canvas, Vec2 center, Vec2 radii, Color color);  // soft light or shadow
void draw_gate_light(Canvas& canvas, const Rect& gate, float time_s);
void draw_shrine_light(Canvas& canvas, const Rect& shrine, float time_s);

}
