#pragma once

#include "game/land/worldgen/atlas.hpp"

namespace qf::worldgen {

// 64 by 64 tiles that can be walked, searched and painted.
class ChunkMap {
public:
    Tiles tiles{};

    static bool inside(Vec2i at) {
        return static_cast<unsigned>(at.x) < chunk_side && static_cast<unsigned>(at.y) < chunk_side;
    }
    static std::size_t index(Vec2i at) { return index_in_chunk(at); }
    static Vec2i at(std::size_t index) {
        return {static_cast<int>(index) % chunk_side, static_cast<int>(index) / chunk_side};
    }
    Tile& operator[](Vec2i at) { return tiles[index(at)]; }
    Tile operator[](Vec2i at) const { return tiles[index(at)]; }
    bool open(Vec2i at) const { return inside(at) && walkable_tile((*this)[at]); }

    using Marks = std::array<bool, chunk_area>;
    using Region = std::vector<std::uint16_t>;  // indices of tiles

    // Marks all open ground connected to a tile, and returns the tiles that weren't marked before.
    Region flood_fill(std::size_t from, Marks& seen) const;

    // The cheapest path from `from` to a marked tile, including both ends; empty if there is none. `cost`
    // returns the cost of a tile, below 680, or 0 if it is blocked.
    template <class Cost>
    std::vector<Vec2i> way(Vec2i from, int directions, const Marks& goal, Cost&& cost);

private:
    static constexpr int rings = 1024;  // more than the most expensive step
    std::array<int, chunk_area> cost_{}, back_{};
    std::array<std::vector<std::uint16_t>, rings> queue_;
};

enum Side : std::uint8_t { west, north, east, south };
constexpr std::array<Side, 4> sides = {west, north, east, south};
constexpr std::array<Vec2i, 4> inward = {Vec2i{1, 0}, Vec2i{0, 1}, Vec2i{-1, 0}, Vec2i{0, -1}};

// What two neighbouring chunks agree on about their border.
struct Edge {
    int gate = -1;  // the tile where both leave a passage; -1: none
    Road road = Road::none;
    // Open tiles on the border, by the chunk that must connect them to the rest of the world.
    std::uint64_t ours = 0, theirs = 0;
    bool downstream = false;  // the chunk downstream connects both banks, so no ford is needed here
};

// A chunk that is being generated.
struct Draft {
    Vec2i key{0, 0};
    Biome biome = biomes::default_biome;
    ChunkMap map;
    std::array<Edge, 4> edges;
    std::optional<Vec2i> lair;  // its entrance
    std::optional<Vec2i> hub;   // where its roads meet
    std::optional<Vec2i> yard;  // between the houses of its trail settlement
    std::vector<SightRecord> sights;

    // The natural ground, with a strip of the neighbours' ground, which both sides read.
    static constexpr int apron = 12, span = chunk_side + 2 * apron;
    std::array<Tile, span * span> ground{};
    Tile natural(Vec2i local) const {
        return ground[static_cast<std::size_t>((local.y + apron) * span + local.x + apron)];
    }
    Vec2i world(Vec2i local) const { return first_tile(key) + local; }
    int grain(const Realm& realm, Chance use, Vec2i local, int scale) const {
        Vec2i at = world(local);
        return noise(realm.salt(use), at.x, at.y, scale);
    }
};

// A tile of the strip along a side. With a `depth` below 0, it is in the western or northern chunk of the
// two.
constexpr Vec2i strip(Side side, int along, int depth) {
    switch (side) {
        case west: return {depth, along};
        case east: return {chunk_side + depth, along};
        case north: return {along, depth};
        default: return {along, chunk_side + depth};
    }
}
constexpr Vec2i doorstep(Side side, int gate) {
    return strip(side, gate, side == west || side == north ? 0 : -1);
}

// --- the steps of generation, in order ---
void find_edges(Atlas& atlas, Draft& draft);
void draw_roads(Atlas& atlas, Draft& draft);
void build_sights(Atlas& atlas, Draft& draft);
void join_everything(const Atlas& atlas, Draft& draft);

template <class Cost>
std::vector<Vec2i> ChunkMap::way(Vec2i from, int directions, const Marks& goal, Cost&& cost) {
    constexpr std::array<Vec2i, 8> around = {Vec2i{1, 0}, Vec2i{0, 1},  Vec2i{-1, 0},  Vec2i{0, -1},
                                             Vec2i{1, 1}, Vec2i{-1, 1}, Vec2i{-1, -1}, Vec2i{1, -1}};
    cost_.fill(1 << 29);
    for (auto& ring : queue_) ring.clear();
    queue_[0].push_back(static_cast<std::uint16_t>(index(from)));
    cost_[index(from)] = 0;
    back_[index(from)] = -1;
    for (int now = 0, waiting = 1; waiting > 0; ++now) {
        auto& ring = queue_[static_cast<std::size_t>(now % rings)];
        for (std::size_t k = 0; k < ring.size(); ++k) {
            std::size_t here = ring[k];
            --waiting;
            if (cost_[here] != now) continue;
            if (goal[here]) {
                std::vector<Vec2i> steps;
                for (int i = static_cast<int>(here); i >= 0; i = back_[static_cast<std::size_t>(i)])
                    steps.push_back(at(static_cast<std::size_t>(i)));
                std::reverse(steps.begin(), steps.end());
                return steps;
            }
            for (int d = 0; d < directions; ++d) {
                Vec2i next = at(here) + around[static_cast<std::size_t>(d)];
                if (!inside(next) || cost_[index(next)] <= now) continue;
                int price = cost(next);
                if (price <= 0) continue;
                int sum = now + (d < 4 ? price : price * 3 / 2);
                if (sum >= cost_[index(next)]) continue;
                cost_[index(next)] = sum;
                back_[index(next)] = static_cast<int>(here);
                queue_[static_cast<std::size_t>(sum % rings)].push_back(
                    static_cast<std::uint16_t>(index(next)));
                ++waiting;
            }
        }
        ring.clear();
    }
    return {};
}

}
