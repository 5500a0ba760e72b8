#pragma once

#include "engine/bench/bench.hpp"
#include "game/world/proto_world.hpp"

#include <span>

// Where the workbench takes its pictures of the world. Sources named so are only part of the workbench.
namespace qf::bench {

// What is worth a look in every world: the start, each biome by its short name, a lake, the settlements.
std::span<const std::string> sights();

// In world pixels. The start for a name that is none of them.
Vec2 place_of_sight(std::string_view name, std::uint32_t seed);

// What --at X,Y in tiles or --in SIGHT ask for.
Vec2 wanted_place(const Arguments& given, Vec2 otherwise = {0, 0});

const HousePlan* nearest_house(const ProtoWorld& world, Vec2 at);

}
