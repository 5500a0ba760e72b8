#pragma once

#include "game/land/chunk.hpp"

#include <span>

// Where the small settlements along the trails are. All peers choose the same places.
namespace qf::trail_settlement {

constexpr int period = 4;                    // each block of 4 by 4 chunks has one candidate
constexpr TileRect clearing{-5, -5, 11, 9};  // the plot, around its centre tile
// The ground hidden by lodge, well and cottage; their yard is south of it.
constexpr TileRect houses{-5, -7, 11, 6};

Vec2i block_of(Vec2i chunk);
Vec2i candidate_of_block(Vec2i block, std::uint32_t seed);
bool candidate_chunk(Vec2i chunk, std::uint32_t seed);

// The preferred centre for a chunk's settlement, before the ground is checked.
Vec2i preferred_center(Vec2i chunk, std::uint32_t seed);

// Returns the centre tile, in the chunk's own tiles, or nothing if no plot is suitable. No plot overlaps
// `reserved`.
std::optional<Vec2i> pick_site(Vec2i chunk, std::uint32_t seed, const Tiles& tiles, const TileRect& reserved,
                               std::span<const LairEntrance> entrances);

// 0 to 2; the second faction builds mirrored.
int faction(Vec2i chunk, std::uint32_t seed);

// The ground blocked by its buildings, in world pixels.
std::vector<Rect> foundations(Vec2 center, bool mirrored);

}
