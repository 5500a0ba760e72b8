#pragma once

#include "game/content/dungeon_layout.hpp"
#include "view/world/mason.hpp"

namespace qf {

// Raises the walls along every edge of a dungeon's floor, with the shade at their feet.
void raise_walls(Canvas& canvas, Mason& mason, const DungeonLayout& layout);

}
