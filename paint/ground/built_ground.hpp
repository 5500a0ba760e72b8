#pragma once

#include "paint/toolbox/painting.hpp"

// Built ground: floors of keeps, temples and dungeons, and the tops of their walls.
namespace qf::paint {

Picture pavers();   // four bands of 256 x 256 pixels, one for each Paver; each repeats seamlessly
Picture masonry();  // four cells of keep wall, then four of temple wall, side by side

}
