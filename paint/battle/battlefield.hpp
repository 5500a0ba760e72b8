#pragma once

#include "paint/toolbox/image.hpp"

namespace qf::paint {

// The valley in which the guild's battle is fought, seen from a hill: meadows, a road through the middle,
// trees along both edges and the camps of the armies at the ends. Two pixels to a logical one.
Image battlefield();

}
