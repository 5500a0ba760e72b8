#pragma once

#include "game/land/chunk.hpp"

namespace qf {

// Adds everything that grows by itself: trees, rocks, reeds, flowers, grass, and the shelters and ruins among
// them. The result depends only on the land, the buildings and the seed.
void scatter_scenery(Chunk& chunk, std::uint32_t seed);

}
