#pragma once

#include "game/world/meteor_craters.hpp"

namespace qf {

using CraterBasin = std::vector<CraterDisk>;  // from west to east

std::vector<CraterBasin> connected_basins(std::span<const CraterDisk> craters);  // those that overlap
CraterBasin surface_disks(const CraterBasin& basin);  // without those that lie within a larger one

}
