#pragma once

#include "paint/scenery/country.hpp"
#include "paint/toolbox/painting.hpp"

// The walls of old sights, higher than a hunter's knee: four tiles of them, from west to east.
namespace qf::paint {

enum class WallEnds { none, west, east, both };
enum class WallGoesOn { not_at_all, north, south };  // in the next row of tiles

constexpr int old_wall_high = 20;
Painting old_wall(const Country& land, WallEnds ends, WallGoesOn on);  // each tile has these ends

}
