#pragma once

#include "engine/ui/control.hpp"

#include <span>

namespace qf::ui {

// The control that a player means when moving from a place in that direction. Controls in the same row or
// column are preferred. To the left and right, those far above or below don't count.
Control* nearest(Rect from, Way way, std::span<Control* const> others);

// The control closest to a point of the canvas.
Control* closest(Vec2 place, std::span<Control* const> others);

}
