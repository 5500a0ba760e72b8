#pragma once

#include "paint/toolbox/image.hpp"

// The materials of the open ground, each a picture that repeats seamlessly.
namespace qf::paint {

Image grass_surface();
Image forest_surface();
Image rock_surface();
Image road_surface();

}
