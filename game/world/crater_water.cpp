#include "game/world/crater_water.hpp"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace qf {

// A bowl: deepest in the middle, level with the land at its rim.
int CraterWater::dig(Vec2i center, int radius, int depth) {
    int lowered = 0;
    for (int y = 0; y < size_.y; ++y)
        for (int x = 0; x < size_.x; ++x) {
            BasinCell& cell = cells_[static_cast<std::size_t>(y * size_.x + x)];
            const Vec2i off = Vec2i(x, y) - center;
            const int inside = radius * radius - off.x * off.x - off.y * off.y;
            const int down = inside > 0 ? depth * inside / (radius * radius) : 0;
            if (cell.blocked || down == 0) continue;
            cell.bed -= down;
            ++lowered;
        }
    return lowered;
}

bool CraterWater::settle(int sweeps) {
    by_bed_.resize(cells_.size());
    std::iota(by_bed_.begin(), by_bed_.end(), std::size_t{0});
    std::ranges::stable_sort(by_bed_, {}, [this](std::size_t cell) { return cells_[cell].bed; });
    for (int i = 0; i < sweeps; ++i)
        if (!sweep()) return true;
    return !sweep();
}

// Spreads every pool over its lower shores, one step at a time, and levels its surface.
bool CraterWater::sweep() {
    std::vector<std::size_t> pool_of(cells_.size(), dry);
    std::vector<Pool> pools;
    for (std::size_t i = 0; i < cells_.size(); ++i)
        if (pool_of[i] == dry && cells_[i].water > 0) {
            spread(i, pools.size(), pool_of);
            pools.emplace_back();
        }
    for (std::size_t cell : by_bed_)
        if (pool_of[cell] != dry) pools[pool_of[cell]].push_back(cell);
    bool moved = false;
    for (const Pool& pool : pools) moved |= level(pool);
    return moved;
}

void CraterWater::visit_neighbours(std::size_t cell, auto&& visit) const {
    const int x = static_cast<int>(cell) % size_.x, y = static_cast<int>(cell) / size_.x;
    const auto row = static_cast<std::size_t>(size_.x);
    if (x > 0) visit(cell - 1);
    if (x + 1 < size_.x) visit(cell + 1);
    if (y > 0) visit(cell - row);
    if (y + 1 < size_.y) visit(cell + row);
}

void CraterWater::spread(std::size_t start, std::size_t pool, std::vector<std::size_t>& pool_of) const {
    std::vector<std::size_t> reached{start};
    pool_of[start] = pool;
    for (std::size_t i = 0; i < reached.size(); ++i) {
        const BasinCell here = cells_[reached[i]];
        if (here.water == 0) continue;  // a shore
        visit_neighbours(reached[i], [&](std::size_t next) {
            const BasinCell& there = cells_[next];
            if (pool_of[next] != dry || there.blocked || (there.water == 0 && there.bed >= here.surface()))
                return;
            pool_of[next] = pool;
            reached.push_back(next);
        });
    }
}

bool CraterWater::level(const Pool& pool) {
    std::int64_t water = 0, beds = 0;
    for (std::size_t cell : pool) water += cells_[cell].water;
    std::size_t under = 0;  // how many of the lowest cells are below the surface
    while (under < pool.size()) {
        const std::int64_t bed = cells_[pool[under]].bed;
        if (bed * static_cast<std::int64_t>(under) - beds >= water) break;
        beds += bed;
        ++under;
    }
    const auto count = static_cast<std::int64_t>(under);
    const std::int64_t all = water + beds, surface = (all - (all % count + count) % count) / count;
    // The remainder: one millimetre more for some of the lowest cells.
    std::int64_t left = all - surface * count;
    bool moved = false;
    for (std::size_t i = 0; i < pool.size(); ++i) {
        BasinCell& cell = cells_[pool[i]];
        const int depth = i < under ? static_cast<int>(surface - cell.bed + (left-- > 0)) : 0;
        moved |= depth != cell.water;
        cell.water = depth;
    }
    return moved;
}

namespace crater_water {

TileRect tile_bounds(const CraterDisk& crater) {
    constexpr int apron = 4;
    const int reach = static_cast<int>(std::ceil(crater.radius / tile_size)) + apron;
    const Vec2i corner = tile_of(crater.at) - reach;
    return {corner.x, corner.y, 2 * reach + 1, 2 * reach + 1};
}

int excavation_mm(float radius) { return std::clamp(static_cast<int>(std::lround(radius * 8)), 100, 780); }

}

}
