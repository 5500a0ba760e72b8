#pragma once

#include "paint/scenery/country.hpp"
#include "paint/toolbox/painting.hpp"

namespace qf::paint {

Painting rock(const Country& land, int variant);
Painting ruined_arch(const Country& land, int variant);
Painting bones(const Country& land, int variant);  // of something large

}
