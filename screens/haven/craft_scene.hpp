#pragma once

#include "engine/canvas/canvas.hpp"

// What a player sees of the work: a piece on the anvil, or above a ring of spirits, and the moment in which
// it becomes something else.
namespace qf {

struct CraftScene {
    static constexpr Vec2 size{76, 66};
    Picture piece;           // empty: nobody has laid anything there
    int tier = 0, most = 0;  // marks below it, those reached and all
    double time_s = 0;
    double worked_s = 100;  // since the last blow or the last spirit
    bool failed = false;
};
void draw_anvil(Canvas& canvas, Vec2 at, const CraftScene& scene);
void draw_spirit_ring(Canvas& canvas, Vec2 at, const CraftScene& scene);

}
