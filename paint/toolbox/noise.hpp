#pragma once

#include "paint/toolbox/space.hpp"

#include <cstdint>

// Noise for textures. Coordinates are in cells: divide pixels by the size of a spot first.
namespace qf::paint {

float random3(int x, int y, int z);  // a fixed random value for a cell, 0 to 1

// Soft noise, about -1 to 1. It repeats after `wrap` cells, so that a texture can be tiled.
float noise(float x, float y, int seed, int wrap = 1 << 20);

float grain(Vec3 point);             // in space, 0 to 1
bool seam(Vec3 point, float width);  // between irregular cells: plates of hide, cracks of stone

}
