#pragma once

#include "engine/base/geometry.hpp"
#include "game/content/biome.hpp"

namespace qf {

struct CreatureEntry;

// The lowest level of creatures in a country; 1 where it has none.
int region_level(Biome biome);

// Creatures are never weaker than their hunter. Far from the middle of the world a country has its own
// demands, a little different from one tile to the next.
int hunt_spawn_level(Vec2 at, Biome biome, const CreatureEntry& entry, int hunter_level);

}
