#pragma once

#include "engine/canvas/canvas.hpp"
#include "game/stage/looks.hpp"

// The glowing motes around the two who hold court: embers that stream off the sun, and a slow ring around the
// moon. They gather before a blow.
namespace qf::court_motes {

void draw(Canvas& canvas, const CreatureLook& look, Vec2 at, double seconds);  // nothing for all others

}
