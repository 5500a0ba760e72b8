#pragma once

#include "engine/canvas/canvas.hpp"
#include "game/arena/trace.hpp"

namespace qf {

inline constexpr std::array duel_tints{Color(0x7fd8ff), Color(0xff9a3c)};  // first and second fighter

// Draws where both fighters were when the trace was recorded, in world coordinates.
void draw_ghosts(Canvas& canvas, const TraceDrift& drift, const Duel& duel);

}
