#pragma once

#include "view/bodies/dressed_hunter.hpp"

namespace qf {

// A skill that is cast again and again, so that each switch shows its effect at once: the key is pressed, the
// ground is marked, the bolt falls, the skill cools down and is ready again. Beside it is a sign to a refuge.
void draw_option_sample(Canvas& canvas, Rect at, bool quickcast);

// The same for the graphics settings: a hunter strikes at a marsh drake below a tree, beside a wisp, all of
// them in the art that the player has chosen.
class PictureSample {
public:
    void draw(Canvas& canvas, Rect at) const;

private:
    HunterFigure figure_;
};

}
