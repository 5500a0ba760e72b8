#pragma once

#include "engine/canvas/canvas.hpp"
#include "game/stage/looks.hpp"

// Glowing motes around the two creatures that hold court: embers that stream off the sun, and a slow ring
// around the moon. They gather before a blow.
namespace qf::court_motes {

void draw(Canvas& canvas, const CreatureLook& look, Vec2 at, double seconds);  // nothing for other creatures

}
