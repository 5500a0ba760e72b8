#pragma once

#include "game/land/chunk.hpp"

namespace qf {

// Builds what people built in a chunk: houses, stalls, wells, the ground they stand on.
void build_settlements(Chunk& chunk, std::uint32_t seed);

// The houses of the first settlements, before anybody builds them: roads lead around.
std::vector<HouseFront> houses_of(const MarketHamletRecord& hamlet);
std::vector<HouseFront> houses_of(const FrontierTownRecord& town);

// A house at its place, with a deck below its door where nobody could stand there otherwise.
void build_house(Chunk& chunk, const HouseFront& front);

}
