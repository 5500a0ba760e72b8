#pragma once

#include "paint/toolbox/painting.hpp"

// Things to find in the small rooms of lairs, before and after somebody has found them.
namespace qf::paint {

Painting basin(const Ramp& stone, bool full);
Painting chest(bool open);

}
