#pragma once

#include "engine/canvas/canvas.hpp"

// What the outlines of casts are put together from. Their edges are hard, like those of all pixel art.
namespace qf::cast_shapes {

constexpr Stroke stroke(float width) { return {.width = width, .smooth = false}; }

inline Color toward_white(Color colour, float share) { return colour.mixed(Color(1, 1, 1, colour.a), share); }

// The edges of ground that hunters strike have gaps: a closed line warns them of danger. The first dash lies
// at the top, the others follow clockwise.
constexpr int dashes = 8;
void draw_dash(Canvas& canvas, Vec2 at, float radius, int number, Color ink, Stroke stroke);
void draw_edge(Canvas& canvas, Vec2 at, float radius, Color ink, Stroke stroke);
void draw_sector(Canvas& canvas, Vec2 at, float radius, float angle, float half_angle, Color ink);
void draw_corridor(Canvas& canvas, Vec2 start, Vec2 end, float radius, Color ink);  // a circle without a way

// From the top clockwise, as a clock fills.
inline void draw_progress(Canvas& canvas, Vec2 at, float radius, float share, Color ink, float width) {
    if (share > 0) canvas.arc(at, radius, -pi / 2, -pi / 2 + tau * std::min(share, 1.0f), ink, stroke(width));
}

}
