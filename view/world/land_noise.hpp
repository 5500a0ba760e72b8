#pragma once

#include "engine/canvas/texture.hpp"

namespace qf {

// Repeating soft hills for the shaders of the land: two plain layers, and two with smaller hills on them.
Texture land_noise();

// Returns the same as noise_at() in land.glsl, about -1 to 1.
glm::vec4 noise_at(Vec2 at, float period);

}
