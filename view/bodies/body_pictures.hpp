#pragma once

#include "engine/canvas/canvas.hpp"
#include "game/frames/anim_state.hpp"
#include "game/frames/body_place.hpp"

// The current picture of a body's clip.
namespace qf {

Picture picture_of(const AnimState& anim);  // empty without a frame
void preload_body(const AnimState& anim);   // in all its poses, before it comes into view

// Draws it on a body that stands at `at`, with the offset, flip and scale of `place`.
void draw_body(Canvas& canvas, const AnimState& anim, const BodyPlace& place, Vec2 at, Sprite how = {});

}
