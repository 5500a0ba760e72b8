#pragma once

#include "engine/canvas/canvas.hpp"
#include "game/land/house_plan.hpp"

namespace qf {

// The inside of a house, as it is seen while somebody is in. Its picture covers the plan's bounds and the
// back wall above.
void draw_room(Canvas& canvas, const HousePlan& house);

}
