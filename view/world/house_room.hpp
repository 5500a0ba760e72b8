#pragma once

#include "engine/canvas/canvas.hpp"
#include "game/land/house_plan.hpp"

namespace qf {

constexpr float room_wall = 30;  // how high the back wall of a room rises above its floor

// The inside of a house, as it is seen while somebody is in. Its picture covers the plan's bounds and that
// wall.
void draw_room(Canvas& canvas, const HousePlan& house);

}
