#pragma once

#include "game/land/chunk.hpp"
#include "view/atmosphere/lamp.hpp"

namespace qf {

// The lights among a chunk's scenery: mushrooms, ruins, market posts.
std::vector<Lamp> lamps_of(const Chunk& chunk);
void add_windows(std::vector<Lamp>& lamps, const HousePlan& house);

}
