#pragma once

#include "game/world/meteor_craters.hpp"

namespace qf {

using CraterBasin = std::vector<CraterDisk>;  // from west to east

// Groups of overlapping craters.
std::vector<CraterBasin> connected_basins(std::span<const CraterDisk> craters);
CraterBasin surface_disks(const CraterBasin& basin);  // without disks that are inside a larger one

}
