#pragma once

#include "view/bodies/dressed_hunter.hpp"

namespace qf {

// A skill that is cast over and over, so that a switch shows at once what it is for: the key goes down, the
// ground is marked, the bolt falls, the skill rests and is ready again. A sign to a refuge stands beside it.
void draw_option_sample(Canvas& canvas, Rect at, bool quickcast);

// The same for the picture: a hunter strikes at a marsh drake below a tree, beside a wisp, all of them as
// they are chosen.
class PictureSample {
public:
    void draw(Canvas& canvas, Rect at) const;

private:
    HunterFigure figure_;
};

}
