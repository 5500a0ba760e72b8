#pragma once

#include "engine/base/hash.hpp"
#include "game/content/tiles.hpp"

#include <array>
#include <cmath>
#include <cstdint>
#include <unordered_map>

// Every choice that shapes the world is computed in integers, so that all compilers and machines agree to the
// byte.
namespace qf::worldgen {

// Cheaper than hash32, since noise needs four of these for every tile. All bits of the result can be used.
constexpr std::uint32_t mix(std::uint32_t h) {
    h = (h ^ (h >> 16)) * 0x7feb352du;
    h = (h ^ (h >> 15)) * 0x846ca68bu;
    return h ^ (h >> 16);
}
constexpr std::uint32_t hash(std::uint32_t salt, int x, int y) {
    return mix(mix(salt ^ (static_cast<std::uint32_t>(x) * 0x9e3779b1u)) +
               static_cast<std::uint32_t>(y) * 0x85ebca77u);
}
constexpr std::uint32_t hash(std::uint32_t salt, Vec2i at) { return hash(salt, at.x, at.y); }

// IEEE square roots are correctly rounded, so the integer part is the same everywhere.
inline int root(std::int64_t value) { return static_cast<int>(std::sqrt(static_cast<double>(value))); }
constexpr std::int64_t square(std::int64_t value) { return value * value; }
constexpr std::int64_t distance2(Vec2i a, Vec2i b) { return square(a.x - b.x) + square(a.y - b.y); }
inline int chebyshev(Vec2i at) { return chebyshev_distance(at, {0, 0}); }

constexpr std::array<Vec2i, 4> edge_neighbours = {Vec2i{1, 0}, Vec2i{0, 1}, Vec2i{-1, 0}, Vec2i{0, -1}};

// Sixteen unit vectors, times 1024.
constexpr std::array<Vec2i, 16> compass = {
    Vec2i{1024, 0},  Vec2i{946, 392},   Vec2i{724, 724},   Vec2i{392, 946},
    Vec2i{0, 1024},  Vec2i{-392, 946},  Vec2i{-724, 724},  Vec2i{-946, 392},
    Vec2i{-1024, 0}, Vec2i{-946, -392}, Vec2i{-724, -724}, Vec2i{-392, -946},
    Vec2i{0, -1024}, Vec2i{392, -946},  Vec2i{724, -724},  Vec2i{946, -392}};

// Gradient noise with hills 2^scale tiles wide: about -1000 to 1000, mostly within 400.
int noise(std::uint32_t salt, int x, int y, int scale);

// The same, turned by thirty degrees and moved, so that its lattice never lines up with the tiles.
int turned_noise(std::uint32_t salt, Vec2i at, int scale);

// A tile's place in a scatter of points, one in each square of `size` tiles: relative to the nearest and the
// second nearest point. Distances are in sixteenths of a tile.
class Cell {
public:
    struct Point {
        Vec2i at{0, 0};  // relative to the tile, in tiles
        std::uint32_t id = 0;
    };
    Cell(const Point& nearest, const Point& next) : id(nearest.id), nearest_(nearest), next_(next) {}

    std::uint32_t id;  // hash of the nearest point
    int near() const { return far(nearest_); }
    Vec2i offset() const { return -nearest_.at; }

    // The distance to the border between the two points, and the position along that border, from its middle.
    int edge() const { return (far(next_) - near()) / 2; }
    int along() const;
    std::uint32_t border() const { return mix(id ^ next_.id); }  // the same on both sides

private:
    static int far(const Point& point) { return root(distance2(point.at, {0, 0}) << 8); }
    Point nearest_, next_;
};
Cell cell_at(std::uint32_t salt, Vec2i tile, int size);

// Caches the results of pure functions; clearing it only costs time.
template <class Value>
class Cache {
public:
    template <class Work>
    const Value& operator()(Vec2i key, Work&& work) {
        if (auto known = values_.find(packed(key)); known != values_.end()) return known->second;
        Value value = work();
        if (values_.size() > 60000) values_.clear();
        return values_.emplace(packed(key), std::move(value)).first->second;
    }

private:
    std::unordered_map<std::uint64_t, Value> values_;
};

}
