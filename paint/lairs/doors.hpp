#pragma once

#include "paint/toolbox/painting.hpp"

// The gates of lairs, and the way out.
namespace qf::paint {

Painting gate_across(int tiles);                // from west to east
Painting gate_along(int tiles);                 // from north to south
Painting way_up(const Ramp& stone, bool open);  // stairs under an arch, with light at their end

}
