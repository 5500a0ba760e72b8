#include "paint/scenery/old_walls.hpp"

#include "paint/scenery/growing.hpp"

#include <algorithm>

namespace qf::paint {

namespace {

constexpr int tile = 16, length = 4 * tile;

// The distance in pixels to the wall's broken end, within each tile.
int to_end(int x, WallEnds ends) {
    const int from_west = x % tile, from_east = tile - 1 - x % tile;
    int nearest = tile;
    if (ends == WallEnds::west || ends == WallEnds::both) nearest = from_west;
    if (ends == WallEnds::east || ends == WallEnds::both) nearest = std::min(nearest, from_east);
    return nearest;
}

// Large slabs, worn at their edges.
float top_level(int x, int y, int end, WallGoesOn on) {
    const int slab = x / 11, joint = x % 11;
    float level = 4.4f + 0.8f * (random3(slab, 1, 6) - 0.5f) + 0.3f * noise(x * 0.2f, y * 0.3f, 4);
    if (joint == 0) level -= 1.6f;
    if ((y == 0 && on == WallGoesOn::not_at_all) || end == 0) level += 0.7f;
    return y == tile - 1 && on != WallGoesOn::south ? 5.0f : level;
}

float face_level(int x, int y, int end) {
    constexpr int course = 6, block = 13;
    const int row = y / course, along = x + row * 7, within = y % course;
    float level = 2.5f - 0.05f * static_cast<float>(y) + 1.1f * (random3(along / block, row, 8) - 0.5f);
    if (within == course - 1 || along % block == 0)
        level -= 1.3f;
    else if (within == 0)
        level += 0.5f;
    return end == 0 ? level - 0.6f : level;
}

}

Painting old_wall(const Country& land, WallEnds ends, WallGoesOn on) {
    Painting wall(length, tile + old_wall_high, {0, tile + old_wall_high});
    for (int x = 0; x < length; ++x) {
        const int end = to_end(x, ends);
        // A wall that stands alone crumbles towards its ends.
        const int fallen = on == WallGoesOn::not_at_all && end < 9
                               ? whole((9 - end) * (0.5f + 0.6f * random3(x / 3, 2, 3)))
                               : 0;
        for (int y = fallen; y < tile + old_wall_high; ++y) {
            const bool top = y - fallen < tile;
            const float growth = noise(x * 0.17f, y * 0.21f, 12) + 0.25f * random3(x, y / 2, 5);
            const bool covered = growth > (top ? 0.75f : 1.05f) - land.covered;
            const float level = top ? top_level(x, y - fallen, end, on) : face_level(x, y - tile, end);
            wall.put(x, y - tile - old_wall_high, covered ? land.cover : land.stone, level,
                     top ? Vec3(0, -0.2f, 1) : Vec3(0, 0.8f, 0.5f));
        }
    }
    return wall;
}

}
