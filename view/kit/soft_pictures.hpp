#pragma once

#include "engine/canvas/picture.hpp"

// Small soft pictures that many things stretch and tint.
namespace qf::ProtoSprites {

Picture shadow_tex(Vec2 size);                                         // on the ground below a body
inline Picture glow_tex() { return picture("utility/glow"); }          // round, brightest in the middle
inline Picture vignette_tex() { return picture("utility/vignette"); }  // dark corners for the whole screen
inline Picture ribbon_tex() { return picture("utility/ribbon"); }      // a strip with soft edges

}
