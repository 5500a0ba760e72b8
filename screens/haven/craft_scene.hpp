#pragma once

#include "engine/canvas/canvas.hpp"

// The picture of the work: a piece on the anvil or above a ring of spirits, and the moment when it changes.
namespace qf {

struct CraftScene {
    static constexpr Vec2 size{76, 66};
    Picture piece;           // empty: nothing is on the table
    int tier = 0, most = 0;  // the marks below it: reached, and all
    double time_s = 0;
    double worked_s = 100;  // since the last blow or spirit
    bool failed = false;
};
void draw_anvil(Canvas& canvas, Vec2 at, const CraftScene& scene);
void draw_spirit_ring(Canvas& canvas, Vec2 at, const CraftScene& scene);

}
