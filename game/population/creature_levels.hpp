#pragma once

#include "engine/base/geometry.hpp"
#include "game/content/biome.hpp"

namespace qf {

struct CreatureEntry;

// The lowest level of creatures in a country; 1 if it has none.
int region_level(Biome biome);

// Creatures are never below their hunter's level. Far from the middle of the world, each country has a
// minimum level, which differs slightly from tile to tile.
int hunt_spawn_level(Vec2 at, Biome biome, const CreatureEntry& entry, int hunter_level);

}
