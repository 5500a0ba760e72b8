#pragma once

#include "game/frames/anim_state.hpp"
#include "game/session/session.hpp"
#include "screens/haven/plaza_walk.hpp"

namespace qf {

class Canvas;

// Hunters are seen smaller there than in the wilds.
void draw_in_courtyard(Canvas& canvas, const AnimState& anim, Vec2 feet, bool faces_left);

// The one who plays, as they walk the courtyard.
class PlazaHunter {
public:
    PlazaWalk walk;

    void step(const Session& session, Vec2 keys, float seconds);
    void draw(Canvas& canvas) const { draw_in_courtyard(canvas, anim_, walk.at, walk.faces_left); }

private:
    AnimState anim_;
};

}
