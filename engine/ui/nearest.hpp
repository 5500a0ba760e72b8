#pragma once

#include "engine/ui/control.hpp"

#include <span>

namespace qf::ui {

// Who of `others` a player means that goes this way from a place on the canvas. Whoever stands in the same
// row or column comes before those beside it; to the left and right, nobody far above or below is meant.
Control* nearest(Rect from, Way way, std::span<Control* const> others);

// Whoever stands closest to a point of the canvas.
Control* closest(Vec2 place, std::span<Control* const> others);

}
