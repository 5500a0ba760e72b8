#pragma once

#include "game/stage/encounter.hpp"
#include "game/stage/happenings.hpp"
#include "game/world/world.hpp"

// Things that a giant tramples down: trees, reeds, bushes and loose rocks.
namespace qf::trampling {

// The tiles whose growth a step tramples down, row by row, without those that are trampled already.
std::vector<Vec2i> tiles_under(const World& world, const Tread& step);

// Fills each event with as many tiles as fit, in their order.
std::vector<TrampledEvent> trample_events(std::span<const Vec2i> tiles, int push, bool animate);
std::vector<Vec2i> tiles_of(const TrampledEvent& event);  // only tiles that a world can have

}
