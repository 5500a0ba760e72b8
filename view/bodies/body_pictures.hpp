#pragma once

#include "engine/canvas/canvas.hpp"
#include "game/frames/anim_state.hpp"
#include "game/frames/body_place.hpp"

// What a body's clip looks like just now.
namespace qf {

Picture picture_of(const AnimState& anim);  // nothing without a frame
void preload_body(const AnimState& anim);   // it will soon be seen, in whatever pose

// Draws it with its feet where `place` puts them on a body that stands at `at`. Flip and scale come from the
// place.
void draw_body(Canvas& canvas, const AnimState& anim, const BodyPlace& place, Vec2 at, Sprite how = {});

}
