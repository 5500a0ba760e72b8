#pragma once

#include "game/land/chunk.hpp"
#include "game/land/worldgen/arithmetic.hpp"

// Ground with a fixed layout, in tiles of its chunk.
namespace qf::worldgen {

// The gate is in the keep's west wall; the temple's boss is in the chunk below.
extern const KeepSite keep_site;
constexpr Vec2i first_keep{2, 0};  // its chunk, across the bridge from the start
Tile keep_tile(Vec2i local);
Tile temple_tile(Vec2i local);

// The bridge of a marches chunk, and the roadside house in front of it.
constexpr TileRect bridge_deck{46, 29, 18, 7};
constexpr Vec2i bridge_foot{45, 28};  // where its road continues, visible above the roof of the house
constexpr TileRect roadside_yard{35, 28, 11, 15};
constexpr Vec2i roadside_house{42, 36};
constexpr TileRect roadside_roof{36, 30, 10, 7};  // the ground hidden by the house and its roof

// The row of the marches road in chunk (1, 0), which the signpost, the milestones and the merchant's wagon
// follow. It bends before the bridge, so that the roof of the roadside house doesn't hide it.
constexpr int march_road(int column) {
    return column < 33 ? 31 + std::max(0, (31 - column) / 5) : std::max(28, 63 - column);
}
constexpr TileRect merchants_plot{2, 29, 11, 8};  // beside the road, for the merchants' tent and fire

// The trail over the pass beside the peaks' arena; it begins in the arena's centre.
struct TrailStep {
    int x, y, height;
};
constexpr std::array<TrailStep, 8> pass_trail = {
    {{32, 32, 0}, {32, 23, 1}, {29, 18, 6}, {31, 14, 15}, {36, 10, 28}, {37, 6, 20}, {34, 3, 8}, {34, 0, 2}}};
constexpr int pass_half_width = 2;
Tile pass_tile(Vec2i local, int bend, Tile natural);

}
