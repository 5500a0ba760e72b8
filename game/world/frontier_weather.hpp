#pragma once

#include "game/content/hunt_biomes.hpp"

#include <span>

// Every six minutes a front passes over the frontier for a minute and a half, and brings out those who like
// it.
namespace qf::FrontierWeather {

enum class Front : std::uint8_t { none, rain, ash, blizzard };

int phase(std::uint64_t steps);  // 0 to 3, of a hunt that has run so many steps of 1/60 s
Front sky(Biome biome, int phase);

// Who takes the place of an ordinary creature there while a front passes. `ground` are those who live there.
const CreatureEntry& resident(const CreatureEntry& entry, std::span<const CreatureEntry* const> ground,
                              Front front);

}
