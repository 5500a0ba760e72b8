#pragma once

#include "paint/toolbox/painting.hpp"

#include <string>
#include <vector>

namespace qf::paint {

// The fronts of all buildings that can be entered, and the shelter when it has fallen in. Their doors and
// walls lie where the floor plans have them (game/world/house_plan.cpp). "annex_mirrored" is the annex built
// the other way round.
const std::vector<std::string>& house_names();
Painting house(const std::string& name);

}
