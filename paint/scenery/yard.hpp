#pragma once

#include "paint/scenery/country.hpp"
#include "paint/toolbox/painting.hpp"

// Things around houses where people live.
namespace qf::paint {

// From west to east.
Painting fence(const Country& land);
Painting stile(const Country& land);
Painting fence_down(const Country& land);  // from north to south
Painting wood_pile(const Country& land);
Painting hay(const Country& land);
Painting vegetables(const Country& land);  // flat beds
Painting greens(const Country& land);
Painting crops(const Country& land);  // a piece of a field
Painting barrels(const Country& land);
Painting threshold(const Country& land);  // the worn ground in front of a door
Painting way_lamp(const Country& land);   // a signpost with a lantern

}
