#pragma once

#include "game/land/chunk.hpp"

#include <span>

namespace qf {

using MapColors = std::array<std::uint32_t, tile_kinds>;
MapColors _map_colors(Biome biome);  // by tile

MapBlock map_block(std::span<const Tile, chunk_area> tiles, Biome biome);

}
