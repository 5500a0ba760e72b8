#pragma once

#include "engine/canvas/canvas.hpp"

// The parts of the outlines of casts. Their edges are hard, like those of all pixel art.
namespace qf::cast_shapes {

constexpr Stroke stroke(float width) { return {.width = width, .smooth = false}; }

inline Color toward_white(Color colour, float share) { return colour.mixed(Color(1, 1, 1, colour.a), share); }

// The edge of ground that hunters strike has gaps, since a closed line warns them of danger. The first dash
// is at the top, the others follow clockwise.
constexpr int dashes = 8;
void draw_dash(Canvas& canvas, Vec2 at, float radius, int number, Color ink, Stroke stroke);
void draw_edge(Canvas& canvas, Vec2 at, float radius, Color ink, Stroke stroke);
void draw_sector(Canvas& canvas, Vec2 at, float radius, float angle, float half_angle, Color ink);
// Draws a circle if both ends are the same.
void draw_corridor(Canvas& canvas, Vec2 start, Vec2 end, float radius, Color ink);

// Fills clockwise from the top.
inline void draw_progress(Canvas& canvas, Vec2 at, float radius, float share, Color ink, float width) {
    if (share > 0) canvas.arc(at, radius, -pi / 2, -pi / 2 + tau * std::min(share, 1.0f), ink, stroke(width));
}

}
