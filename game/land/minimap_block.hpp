#pragma once

#include "game/land/chunk.hpp"

#include <span>

namespace qf {

using MapColors = std::array<std::uint32_t, tile_kinds>;
MapColors map_colors(Biome biome);  // by tile

constexpr std::uint32_t broken_rock_on_map = 0xff2d3b4f;  // where a crater has broken the rock

MapBlock map_block(std::span<const Tile, chunk_area> tiles, Biome biome);

}
