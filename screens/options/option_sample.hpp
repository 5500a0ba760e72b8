#pragma once

#include "engine/canvas/canvas.hpp"

namespace qf {

// A skill that is cast over and over, so that a switch shows at once what it is for: the key goes down, the
// ground is marked, the bolt falls, the skill rests and is ready again. A sign to a refuge stands beside it.
void draw_option_sample(Canvas& canvas, Rect at, bool quickcast);

// The same for the picture: a hunter strikes beside a tree, with blood, sparks and wind as they are chosen.
void draw_picture_sample(Canvas& canvas, Rect at);

}
