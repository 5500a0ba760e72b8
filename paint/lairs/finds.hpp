#pragma once

#include "paint/toolbox/painting.hpp"

// What lies in the small rooms of lairs, before and after somebody has found it.
namespace qf::paint {

Painting basin(const Ramp& stone, bool full);
Painting chest(bool open);

}
