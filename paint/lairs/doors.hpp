#pragma once

#include "paint/toolbox/painting.hpp"

// What closes the ways of a lair, and what leads out of it.
namespace qf::paint {

Painting gate_across(int tiles);                // it faces us
Painting gate_along(int tiles);                 // it runs away from us
Painting way_up(const Ramp& stone, bool open);  // stairs under an arch, with light at their end

}
