#pragma once

#include "engine/canvas/canvas.hpp"
#include "game/arena/trace.hpp"

namespace qf {

inline constexpr std::array duel_tints{Color(0x7fd8ff), Color(0xff9a3c)};  // of the first and of the second

// Where both were when the trace was made, in the world of their duel.
void draw_ghosts(Canvas& canvas, const TraceDrift& drift, const Duel& duel);

}
