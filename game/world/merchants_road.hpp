#pragma once

#include "game/world/world.hpp"

// Where merchants pass through the marches: from a camp beside the road to the house before the bridge.
namespace qf::merchants_road {

const std::vector<Vec2>& route();  // of their wagon, tile by tile
// None where the marches aren't loaded, or don't lie there.
std::optional<Vec2> camp(const World& world);
bool is_near(Vec2 at);  // no packs begin there: the road's own ambush is enough

}
