#pragma once

#include "engine/base/color.hpp"
#include "game/land/chunk.hpp"

#include <functional>
#include <vector>

namespace qf {

// The land as a painted map: hills in the light, woods, coasts, rivers and roads.
struct MapPicture {
    Vec2i size{0, 0};
    std::vector<Color> pixels;
};

using ChunkLookup = std::function<const WorldChunkRecord*(Vec2i key)>;  // nothing where the map ends

// `scale` is how many tiles a pixel shows each way; below 1 a tile takes several pixels.
MapPicture paint_map(const ChunkLookup& chunks, Vec2i first_tile, Vec2i size, double scale);

}
