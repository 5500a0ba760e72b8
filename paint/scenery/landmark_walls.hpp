#pragma once

#include "paint/scenery/landmark_pieces.hpp"

// Walls, and what closes the ways through them.
namespace qf::paint {

void wall_along(Painting& into, const Ramp& ramp, bool crypt);
void wall_down(Painting& into, const Ramp& ramp, bool crypt);
void tower(Painting& into);
void grille(Painting& into);
void small_gate(Painting& into);

}
