#pragma once

#include "engine/canvas/picture.hpp"

// Small soft pictures that many things stretch and tint.
namespace qf::sprites {

Picture shadow_picture(Vec2 size);                                 // on the ground below a body
inline Picture glow_picture() { return picture("utility/glow"); }  // round, brightest in the middle
// Dark corners for the whole screen.
inline Picture vignette_picture() { return picture("utility/vignette"); }
inline Picture ribbon_picture() { return picture("utility/ribbon"); }  // a strip with soft edges

}
