#pragma once

#include "paint/toolbox/painting.hpp"

namespace qf::paint {

// A picture for the interface, or a soft one such as a glow. It keeps its size, so its transparent border
// isn't trimmed, and it isn't lit.
Picture framed(std::string name, Image colors, float scale);

}
