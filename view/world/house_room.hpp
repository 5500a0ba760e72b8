#pragma once

#include "engine/canvas/canvas.hpp"
#include "game/land/house_plan.hpp"

namespace qf {

constexpr float room_wall = 30;  // how high the back wall of a room rises above its floor

// Draws the inside of a house, which is shown while the player's hunter is in it. It covers the plan's bounds
// and the back wall.
void draw_room(Canvas& canvas, const HousePlan& house);

}
