#pragma once

#include "game/land/chunk.hpp"

namespace qf {

// Lets everything grow that nobody built: trees, rocks, reeds, flowers, grass, and the shelters and ruins
// among them. Asks the land, what was built there and the seed, and nothing else.
void scatter_scenery(Chunk& chunk, std::uint32_t seed);

}
