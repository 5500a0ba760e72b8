#pragma once

#include "game/world/world.hpp"

// The merchants' road through the marches: from a camp beside the road to the house in front of the bridge.
namespace qf::merchants_road {

const std::vector<Vec2>& route();  // of their wagon, tile by tile
// Returns nothing if the marches aren't loaded, or aren't at that place.
std::optional<Vec2> camp(const World& world);
bool is_near(Vec2 at);  // packs don't start there: the road's own ambush is enough

}
