#pragma once

#include "game/land/chunk.hpp"

#include <span>

// Where the small settlements along the trails stand. All peers choose the same ground.
namespace qf::trail_settlement {

constexpr int period = 4;                    // a block of so many chunks each way has one candidate
constexpr TileRect clearing{-5, -5, 11, 9};  // the plot, around its centre tile
constexpr TileRect houses{-5, -7, 11, 6};    // what lodge, well and cottage hide; their yard lies south

Vec2i block_of(Vec2i chunk);
Vec2i candidate_of_block(Vec2i block, std::uint32_t seed);
bool candidate_chunk(Vec2i chunk, std::uint32_t seed);

// The centre that the settlement of a chunk would like best, before the ground has its say.
Vec2i preferred_center(Vec2i chunk, std::uint32_t seed);

// The centre tile in the chunk's own tiles, or nothing where no plot will do. No plot overlaps `reserved`.
std::optional<Vec2i> pick_site(Vec2i chunk, std::uint32_t seed, const Tiles& tiles, const TileRect& reserved,
                               std::span<const LairEntrance> entrances);

// 0 to 2; the second faction builds mirrored.
int faction(Vec2i chunk, std::uint32_t seed);

// The ground that its buildings block, in world pixels.
std::vector<Rect> foundations(Vec2 center, bool mirrored);

}
