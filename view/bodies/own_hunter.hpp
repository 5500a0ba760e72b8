#pragma once

#include "engine/canvas/canvas.hpp"
#include "game/stage/looks.hpp"

// Makes the player's own hunter easy to find anywhere: they are drawn once more, over all bodies and effects.
namespace qf::own_hunter {

// How hard they are to find, 0 to 1.
struct Hidden {
    float in_crowd = 0;  // among foes
    float behind = 0;    // a house or a tree
};

void draw(Canvas& canvas, const HunterLook& look, Vec2 at, const Hidden& hidden);  // at the current depth

// A mark on the screen over the head of the hunter whose feet are at `feet`; and its height.
void draw_mark(Canvas& canvas, Vec2 feet, float zoom, const Hidden& hidden);
float mark_height(const Hidden& hidden);

}
