#pragma once

#include "game/frames/anim_state.hpp"
#include "game/frames/body_place.hpp"

// Where capes, relics, wings and auras hang on a hunter, on the frame that shows.
namespace qf::HunterPose {

bool is_hunter(const AnimState& anim);
Vec2 back(const AnimState& anim, const BodyPlace& place, float facing);  // facing: 1 right, -1 left
float stride(const AnimState& anim);                                     // the swing of a walk, -1 to 1

}
