#pragma once

#include "game/world/meteor_craters.hpp"

#include <span>
#include <vector>

// Water that flows into craters from lakes beside them. All values are whole millimetres, so that every peer
// computes the same depths: they decide where bodies can walk.
namespace qf {

struct BasinCell {
    // The height of the ground, relative to its normal level, and the depth of the water on it.
    int bed = 0, water = 0;
    bool blocked = false;  // takes no part
    int surface() const { return bed + water; }
    bool operator==(const BasinCell&) const = default;
};

// A piece of land, row by row, which an impact lowers and water then fills.
class CraterWater {
public:
    CraterWater(Vec2i size, std::vector<BasinCell> cells) : size_(size), cells_(std::move(cells)) {}

    int dig(Vec2i center, int radius, int depth);  // returns how many cells it has lowered
    bool settle(int sweeps);                       // false: the water was still moving after that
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
    Pool by_bed_;  // all cells
};

namespace crater_water {

inline constexpr int shallow_mm = 260;  // in deeper water, bodies swim
inline constexpr int sweeps = 20;

TileRect tile_bounds(const CraterDisk& crater);  // the tiles that its water may reach
int excavation_mm(float radius);

}

}
