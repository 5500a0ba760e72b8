#pragma once

#include "paint/scenery/house_looks.hpp"
#include "paint/toolbox/painting.hpp"

namespace qf::paint {

Painting house(const HouseLook& look);  // its front
Painting ruined_house(const HouseLook& look);

constexpr int scaffold_storeys = 4;
Painting scaffold(const HouseLook& look, int storeys);  // 0 to 3 above the first

}
