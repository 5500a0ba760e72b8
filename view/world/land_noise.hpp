#pragma once

#include "engine/canvas/texture.hpp"

namespace qf {

// Soft hills for the shaders of the land, which repeat: two plain layers, and two with smaller hills on them.
Texture land_noise();

// At a place, about -1 to 1: what noise_at() in land.glsl finds there.
glm::vec4 noise_at(Vec2 at, float period);

}
