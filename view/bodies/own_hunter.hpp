#pragma once

#include "engine/canvas/canvas.hpp"
#include "game/stage/looks.hpp"

#include <algorithm>

// Makes the player's own hunter easy to find anywhere: they are drawn once more, over all bodies and effects,
// mist and texts. Only low things may stand in front of them.
namespace qf::own_hunter {

// How hard a hunter is to find, 0 to 1.
struct Hidden {
    float in_crowd = 0;  // among foes
    float behind = 0;    // a house or a tree
    float fenced = 0;    // a fence, a lamp post or the like: it covers their legs, as it does for everybody

    float most() const { return std::max(in_crowd, behind); }
    // How clearly they are drawn over everything. The outline only begins when this is 1.
    float shine() const { return std::max(0.62f * (1 - fenced), std::min(1.0f, most() / 0.02f)); }
};

void draw(Canvas& canvas, const HunterLook& look, Vec2 at, const Hidden& hidden);  // at the current depth

// A mark on the screen over the head of the hunter whose feet are at `feet`; and its height.
void draw_mark(Canvas& canvas, Vec2 feet, float zoom, const Hidden& hidden);
float mark_height(const Hidden& hidden);

}
