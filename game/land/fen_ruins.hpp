#pragma once

#include "game/land/dressing.hpp"

#include <vector>

// Gates, broken walls, vaults, foundations and springs: the fen is strewn with them.
namespace qf::fen_ruins {

constexpr int sector = 16;  // tiles; each sector of a chunk holds one ruin at most

// Where ruins would like to stand in a chunk, in its own tiles, sector by sector.
std::vector<Vec2i> sites(Vec2i chunk, std::uint32_t seed);

// The ruin on a tile of the world.
FenRuin ruin(Vec2i tile, std::uint32_t seed);

// No tree grows here.
Rect clearing(const FenRuin& ruin);

}
