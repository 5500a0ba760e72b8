#pragma once

#include "engine/canvas/canvas.hpp"

#include <string_view>

namespace qf {

// What a class's blow leaves in the air, to the right of who strikes: a cut, a thrust, a shot that flies off.
void draw_strike(Canvas& canvas, std::string_view class_id, Vec2 feet, double age_s);

}
