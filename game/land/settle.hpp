#pragma once

#include "game/land/chunk.hpp"

namespace qf {

// Adds everything that people have built in a chunk: houses, stalls, wells, and the ground below them.
void build_settlements(Chunk& chunk, std::uint32_t seed);

// The houses of the first settlements, before they are built, so that roads lead around them.
std::vector<HouseFront> houses_of(const MarketHamletRecord& hamlet);
std::vector<HouseFront> houses_of(const FrontierTownRecord& town);

// Adds a house, with a deck below its door if the ground there isn't walkable.
void build_house(Chunk& chunk, const HouseFront& front);

}
