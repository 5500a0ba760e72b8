#pragma once

#include "game/stage/encounter.hpp"
#include "game/stage/happenings.hpp"
#include "game/world/world.hpp"

// What can't withstand a giant: trees, reeds, bushes and loose rocks.
namespace qf::trampling {

// The tiles whose growth goes down under a step, row by row. What lies there already is not counted again.
std::vector<Vec2i> tiles_under(const World& world, const Tread& step);

// As many tiles as fit into each event, in their order.
std::vector<TrampledEvent> trample_events(std::span<const Vec2i> tiles, int push, bool animate);
std::vector<Vec2i> tiles_of(const TrampledEvent& event);  // those that a world can have

}
