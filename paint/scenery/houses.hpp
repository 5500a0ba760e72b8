#pragma once

#include "paint/scenery/house_looks.hpp"
#include "paint/toolbox/painting.hpp"

namespace qf::paint {

Painting house(const HouseLook& look);  // its front
Painting ruined_house();                // a shelter that has fallen in

}
