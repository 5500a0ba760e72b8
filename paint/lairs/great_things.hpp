#pragma once

#include "paint/toolbox/painting.hpp"

// The one large thing that is special to each room of towers, caves and tombs.
namespace qf::paint {

Painting open_stair(const Ramp& stone);
Painting storm_nest();
Painting great_lantern();
Painting ribs(int side);  // of a large animal; -1: from the left, 1: from the right
Painting shelves_of_graves(const Ramp& stone, int wide, int seed);
Painting bier(const Ramp& stone);
Painting stone_bed(const Ramp& stone);
Painting hunters_tomb(const Ramp& stone, int wide, int deep);  // its size on the ground

}
