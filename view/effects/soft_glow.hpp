#pragma once

#include "engine/canvas/canvas.hpp"

namespace qf {

// A soft light in the air around a lantern, a shot or a thing on the ground. It breathes a little.
struct SoftGlow {
    Color colour;
    float radius = 20, alpha = 0.5f;
    float speed = 3, depth = 0.18f;  // of its breath: radians a second, and how far; 0 for a steady light
    float phase = 0;                 // where it began, so that neighbours don't breathe together

    float breath(float clock_s) const { return 1 + std::sin(phase + clock_s * speed) * depth; }
    void draw(Canvas& canvas, Vec2 at, float clock_s = 0) const;  // at the current depth
};

}
