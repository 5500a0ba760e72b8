#pragma once

#include "paint/toolbox/painting.hpp"

namespace qf::paint {

// The birds at roadsides: pose 0 perches; 1 to 3 fly, with their wings down, level and up.
constexpr int rook_poses = 4;
Painting rook(int pose);

}
