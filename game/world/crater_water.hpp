#pragma once

#include "game/world/meteor_craters.hpp"

#include <span>
#include <vector>

// Water that runs into craters out of the lakes beside them. All of it is whole millimetres, so that every
// peer reckons the same depths: who may walk there follows from them.
namespace qf {

struct BasinCell {
    int bed = 0, water = 0;  // the ground, from its common level, and how deep the water is on it
    bool blocked = false;    // takes no part
    int surface() const { return bed + water; }
    bool operator==(const BasinCell&) const = default;
};

// A piece of land, row by row, that an impact lowers and into which the water then runs.
class CraterWater {
public:
    CraterWater(Vec2i size, std::vector<BasinCell> cells) : size_(size), cells_(std::move(cells)) {}

    int dig(Vec2i center, int radius, int depth);  // answers how many cells it lowered
    bool settle(int sweeps);                       // false: the water hadn't come to rest by then
    const std::vector<BasinCell>& cells() const { return cells_; }

private:
    using Pool = std::vector<std::size_t>;  // cells, the lowest first
    static constexpr auto dry = static_cast<std::size_t>(-1);
    bool sweep();
    void spread(std::size_t start, std::size_t pool, std::vector<std::size_t>& pool_of) const;
    bool level(const Pool& pool);
    void visit_neighbours(std::size_t cell, auto&& visit) const;

    Vec2i size_;
    std::vector<BasinCell> cells_;
    Pool by_bed_;  // all of them
};

namespace crater_water {

inline constexpr int shallow_mm = 260;  // deeper: one swims
inline constexpr int sweeps = 20;

TileRect tile_bounds(const CraterDisk& crater);  // that its water may reach
int excavation_mm(float radius);

}

}
