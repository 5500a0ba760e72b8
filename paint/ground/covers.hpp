#pragma once

#include "paint/ground/cover.hpp"

namespace qf::paint {

Picture covers();  // one for each biome, four side by side, in their order

}
