#pragma once

#include "paint/toolbox/painting.hpp"

namespace qf::paint {

// A picture of the interface or of the air: its size counts, so its clear border is not trimmed, and no light
// of the world falls on it.
Picture framed(std::string name, Image colors, float scale);

}
