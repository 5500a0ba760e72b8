#pragma once

#include "paint/scenery/country.hpp"
#include "paint/scenery/masonry.hpp"
#include "paint/toolbox/painting.hpp"

#include <vector>

// What the landmarks are painted with. Coordinates are relative to the upper left corner.
namespace qf::paint {

inline const Ramp& keep_stone = country(Biome::duduzivor_keep).stone;
inline const Ramp& crypt_stone = country(Biome::veilbone_temple).stone;
constexpr Ramp amber_light{0x9c4a34, 0xd87a3c, 0xffb04c, 0xffdc84, 0xfff8d0};
constexpr Ramp violet_light{0x5a3cc8, 0x8a6cf0, 0xbca0ff, 0xe6d8ff, 0xffffff};
constexpr Ramp aqua_light{0x1c6a80, 0x2aa6a8, 0x5ce0c4, 0xb4ffe4, 0xf4fff8};

// Builds solids with their foot at a point of the picture, and paints them into it.
void build_at(Painting& into, Vec2i foot, const Solids& solids, const std::vector<Surface>& surfaces);

}
