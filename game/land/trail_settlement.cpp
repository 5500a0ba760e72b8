/*
 * Decides where trail settlements stand, who holds them and which ground their buildings cover.
 * Chunks are grouped into blocks, and a hash of the seed picks one candidate chunk for each.
 * Within it, pick_site tries many centers and takes the cheapest. Nothing is stored: the same seed
 * and land give the same answer, so any chunk can be prepared alone.
 */
#include "game/land/trail_settlement.hpp"

#include "engine/base/hash.hpp"

#include <fmt/format.h>

namespace qf::trail_settlement {

namespace {

constexpr int no_road = 10;          // the distance that counts for a plot without a road
constexpr int away_from_start = 33;  // tiles between the start and the home settlement

int squared(Vec2i v) { return v.x * v.x + v.y * v.y; }

// How unsuitable a plot is: trees must be cleared, and a road should be near. Returns nothing if it can't be
// built on.
std::optional<int> cost_of_plot(const Tiles& tiles, Vec2i center) {
    int trees = 0, road = no_road;
    for (int y = clearing.y; y < clearing.bottom(); ++y) {
        for (int x = clearing.x; x < clearing.right(); ++x) {
            switch (tiles[index_in_chunk(center + Vec2i{x, y})]) {
                case Tile::grass: break;
                case Tile::forest: ++trees; break;
                case Tile::road: road = std::min(road, std::abs(x) + std::abs(y)); break;
                // Water, rock and other built ground rule the plot out.
                default: return std::nullopt;
            }
        }
    }
    // With 12 trees and a road 5 steps away, this is 24 + 70 = 94; without a road, the second part
    // is 140.
    return 2 * trees + 14 * road;
}

}

// Rounds down, so chunk -1 belongs to block -1 rather than sharing block 0.
Vec2i block_of(Vec2i chunk) { return {floor_div(chunk.x, period), floor_div(chunk.y, period)}; }

Vec2i candidate_of_block(Vec2i block, std::uint32_t seed) {
    if (block == Vec2i{0, 0}) return {0, 0};
    std::uint32_t h = hash32(fmt::format("{}|trail|{}|{}", seed, block.x, block.y));
    // Two separate bits move the candidate by 1 or 2 chunks: a hash ending in binary 10 gives 1
    // across and 2 down. The home block is the exception above, with its settlement in the first
    // chunk.
    return block * period + Vec2i{1 + static_cast<int>(h & 1), 1 + static_cast<int>(h >> 1 & 1)};
}

// Candidates are inner chunks of their blocks. The watch town's chunk is on a rim, so it is never one.
bool candidate_chunk(Vec2i chunk, std::uint32_t seed) {
    return candidate_of_block(block_of(chunk), seed) == chunk;
}

Vec2i preferred_center(Vec2i chunk, std::uint32_t seed) {
    std::uint32_t h = hash32(fmt::format("{}|trail-center|{}|{}", seed, chunk.x, chunk.y));
    // Both coordinates lie between 29 and 44, near the middle of the chunk.
    return {29 + static_cast<int>(h & 15), 29 + static_cast<int>(h >> 4 & 15)};
}

std::optional<Vec2i> pick_site(Vec2i chunk, std::uint32_t seed, const Tiles& tiles, const TileRect& reserved,
                               std::span<const LairEntrance> entrances) {
    Vec2i preferred = preferred_center(chunk, seed);
    std::optional<Vec2i> chosen;
    int best = 0;
    // Tries every second tile, and the limits leave room for the clearing around the center.
    for (int y = 14; y <= 50; y += 2) {
        for (int x = 14; x <= 50; x += 2) {
            Vec2i center{x, y};
            // In the home chunk, (20, 20) is too close with 800 against 1089, while (24, 24) is
            // far enough with 1152.
            if (chunk == Vec2i{0, 0} && squared(center) < away_from_start * away_from_start) continue;
            TileRect plot{x + clearing.x, y + clearing.y, clearing.width, clearing.height};
            if (reserved.width > 0 && reserved.height > 0 && plot.overlaps(reserved)) continue;
            if (std::any_of(entrances.begin(), entrances.end(), [&](const LairEntrance& entrance) {
                    return plot.grown(5).contains({entrance.x, entrance.y});
                }))
                continue;
            std::optional<int> cost = cost_of_plot(tiles, center);
            if (!cost) continue;
            // Distance counts squared: two tiles off with a cost of 94 gives 98. On a tie the
            // first center stays, which keeps the choice the same everywhere.
            int rank = squared(center - preferred) + *cost;
            if (!chosen || rank < best) best = rank, chosen = center;
        }
    }
    return chosen;
}

int faction(Vec2i chunk, std::uint32_t seed) {
    // The remainder is taken before the cast, so the result is 0, 1 or 2.
    return static_cast<int>(hash32(fmt::format("{}|trail-faction|({}, {})", seed, chunk.x, chunk.y)) % 3);
}

std::vector<Rect> foundations(Vec2 center, bool mirrored) {
    std::vector<Rect> ground;
    for (Rect part : {Rect{{-79, -40}, {60, 22}}, Rect{{22, -38}, {54, 20}}, Rect{{-8, -27}, {16, 10}}}) {
        // The old right end becomes the new left end: a part from -79 to -19 then reaches from 19
        // to 79.
        if (mirrored) part.pos.x = -part.end().x;
        ground.push_back({center + part.pos, part.size});
    }
    return ground;
}

}
