#pragma once

#include "game/land/chunk.hpp"

namespace qf {

// Furnishes the ground where people live: gardens, hay and fences beside their houses, fields beyond, lamps
// where ways part. Gives the plots that it took, on which nothing wild grows. All of it stands on soft
// ground.
std::vector<Rect> furnish_yards(Chunk& chunk);

}
