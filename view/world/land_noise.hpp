#pragma once

#include "engine/canvas/texture.hpp"

namespace qf {

// Soft hills for the shaders of the land, which repeat: two plain layers, and two with smaller hills on them.
Texture land_noise();

}
