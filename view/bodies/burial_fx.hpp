#pragma once

#include "engine/canvas/canvas.hpp"

// A hunter under rubble: stones that are heaved aside, dust, and how long it lasts.
namespace qf::burial_fx {

constexpr float words_px = 28;  // above the head, in the world

void draw(Canvas& canvas, float seconds_left, Vec2 at);

}
