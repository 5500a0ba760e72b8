#pragma once

#include "game/land/dressing.hpp"

#include <vector>

// Gates, broken walls, vaults, foundations and springs, scattered over the fen.
namespace qf::fen_ruins {

constexpr int sector = 16;  // tiles; each sector of a chunk holds one ruin at most

// The preferred places for ruins in a chunk, in its own tiles, sector by sector.
std::vector<Vec2i> sites(Vec2i chunk, std::uint32_t seed);

// The ruin on a tile of the world.
FenRuin ruin(Vec2i tile, std::uint32_t seed);

// The area around a ruin where no tree grows.
Rect clearing(const FenRuin& ruin);

}
