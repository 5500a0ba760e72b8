#pragma once

#include "engine/canvas/canvas.hpp"
#include "game/stage/looks.hpp"

// The hunter whom the player leads is found at once, wherever they stand: they are drawn once more, over
// everybody and every effect.
namespace qf::own_hunter {

// How hard they are to find, 0 to 1.
struct Hidden {
    float in_crowd = 0;  // among foes
    float behind = 0;    // a house or a tree
};

void draw(Canvas& canvas, const HunterLook& look, Vec2 at, const Hidden& hidden);  // at the depth in force

// A mark over the head of whoever has their feet there, on the screen; and how much room it takes.
void draw_mark(Canvas& canvas, Vec2 feet, float zoom, const Hidden& hidden);
float mark_height(const Hidden& hidden);

}
