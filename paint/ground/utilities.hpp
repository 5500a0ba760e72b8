#pragma once

#include "paint/toolbox/image.hpp"

// Small pictures that the world's shaders and dressing use everywhere.
namespace qf::paint {

Image weather_noise();  // grey, 128 x 128, repeats: clouds, fog, waves
Image grass_blades();   // one tuft; tinted for the country in which it grows

}
