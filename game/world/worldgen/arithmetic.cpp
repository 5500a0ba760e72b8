/*
 * Integer noise and scattered cells for world generation, computed from a salt and coordinates
 * alone, so that neighbouring chunks agree along their borders.
 */
#include "game/world/worldgen/arithmetic.hpp"

namespace qf::worldgen {

int noise(std::uint32_t salt, int x, int y, int scale) {
    // Shift and mask round down for negative tiles too: at scale 6, x = -1 gives cell -1 and
    // position 63, or 1008 of 1024.
    int mask = (1 << scale) - 1, cx = x >> scale, cy = y >> scale;
    int fx = ((x & mask) << 10) >> scale, fy = ((y & mask) << 10) >> scale;
    auto corner = [&](int dx, int dy) {
        Vec2i slope = compass[hash(salt, cx + dx, cy + dy) >> 28];
        return (slope.x * (fx - (dx << 10)) + slope.y * (fy - (dy << 10))) >> 10;
    };
    // Smoothstep in 1024ths, flat at both ends to avoid creases between cells: 256 becomes 160.
    auto ease = [](int t) { return ((t * t >> 10) * (3072 - 2 * t)) >> 10; };
    auto blend = [](int from, int to, int share) { return from + (((to - from) * share) >> 10); };
    int u = ease(fx), v = ease(fy);
    return blend(blend(corner(0, 0), corner(1, 0), u), blend(corner(0, 1), corner(1, 1), u), v) * 3 / 2;
}

Cell cell_at(std::uint32_t salt, Vec2i tile, int size) {
    int cx = floor_div(tile.x, size), cy = floor_div(tile.y, size);
    std::int64_t best = 1 << 30, second = 1 << 30;
    Vec2i a{0, 0}, b{0, 0};
    std::uint32_t id = 0, other = 0;
    for (int j = cy - 1; j <= cy + 1; ++j) {
        for (int i = cx - 1; i <= cx + 1; ++i) {
            std::uint32_t h = hash(salt, i, j);
            Vec2i at{i * size + size / 8 + static_cast<int>((h & 0xffff) * (size * 3 / 4) >> 16),
                     j * size + size / 8 + static_cast<int>((h >> 16) * (size * 3 / 4) >> 16)};
            std::int64_t distance = distance2(at, tile);
            if (distance < best) {
                // The old nearest moves down to second before it is overwritten.
                second = best, b = a, other = id;
                best = distance, a = at, id = h;
            } else if (distance < second) {
                second = distance, b = at, other = h;
            }
        }
    }
    Vec2i across = b - a;
    int cross = std::abs((2 * tile.x - a.x - b.x) * across.y - (2 * tile.y - a.y - b.y) * across.x);
    // Distances are in sixteenths of a tile, as root(d * d * 256) is 16 * d. The xor gives both
    // sides of a border the same id.
    return {root(best << 8), root(second << 8), id, mix(id ^ other), tile - a,
            8 * cross / std::max(1, root(distance2(a, b)))};
}

}
