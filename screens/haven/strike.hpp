#pragma once

#include "engine/canvas/canvas.hpp"

#include <string_view>

namespace qf {

// Draws the trace of a class's basic attack, to the right of the attacker: a cut, a thrust, or a shot.
void draw_strike(Canvas& canvas, std::string_view class_id, Vec2 feet, double age_s);

}
