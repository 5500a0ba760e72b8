#pragma once

#include "engine/canvas/canvas.hpp"
#include "game/stage/looks.hpp"

// The look of a hunter in a class form: plates of light behind the body, sparks around it and a ring on the
// ground. They unfold with the form and fade before it ends.
namespace qf::form_fx {

void draw_mantle(Canvas& canvas, const HunterLook& look, Vec2 at, bool detailed = true);

}
