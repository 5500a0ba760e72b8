#pragma once

#include "paint/scenery/country.hpp"
#include "paint/toolbox/painting.hpp"

namespace qf::paint {

Painting rock(const Country& land, int variant);
Painting ruin(const Country& land, int variant);   // arches, columns, a corner, standing stones
Painting bones(const Country& land, int variant);  // of something large

}
