#pragma once

#include "paint/toolbox/painting.hpp"

// What stands in the yards of settlements. There are three factions, known by their colours.
namespace qf::paint {

Painting stall(int faction);
Painting faction_post(int faction);
Painting well();
Painting crate();
Painting signpost();
Painting courtyard();  // paved ground, seen from above

}
