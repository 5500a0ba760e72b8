#pragma once

#include "paint/toolbox/painting.hpp"

// The lanterns of the courtyard. Each hangs from the middle of its upper edge.
namespace qf::paint {

void paper_lantern(Painting& into, Vec2i top, const Ramp* light);  // null: it has gone out
void iron_lantern(Painting& into, Vec2i top, const Ramp& light);
void post_lantern(Painting& into, Vec2i top, const Ramp& light);  // larger, under a roof of its own

}
