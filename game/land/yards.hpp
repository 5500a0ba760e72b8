#pragma once

#include "game/land/chunk.hpp"

namespace qf {

// Furnishes the ground around houses: gardens, hay and fences beside them, fields farther out, and lamps
// where roads fork. Returns the plots it has used, where nothing wild may grow. Only soft ground is used.
std::vector<Rect> furnish_yards(Chunk& chunk);

}
