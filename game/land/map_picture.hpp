#pragma once

#include "engine/base/color.hpp"
#include "game/land/chunk.hpp"

#include <functional>
#include <vector>

namespace qf {

// The land as a painted map: lit hills, woods, coasts, rivers and roads.
struct MapPicture {
    Vec2i size{0, 0};
    std::vector<Color> pixels;
};

using ChunkLookup = std::function<const WorldChunkRecord*(Vec2i key)>;  // returns null outside the map

// `scale` is how many tiles a pixel covers in each direction; below 1, a tile covers several pixels.
MapPicture paint_map(const ChunkLookup& chunks, Vec2i first_tile, Vec2i size, double scale);

}
