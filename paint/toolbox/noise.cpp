/*
 * Makes repeatable patterns from coordinates: smooth gradient noise, blended random values in
 * space, and borders between irregular cells. All of them hash whole grid coordinates into
 * pseudo-random numbers and combine those of the surrounding grid points or cells. The only stored
 * state is a table of directions, filled on first use, so results don't depend on the order of
 * calls.
 */
#include "paint/toolbox/noise.hpp"

#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

namespace qf::paint {

// Unsigned arithmetic wraps around, so negative coordinates and overflow are well defined. The low
// 16 bits give a number from 0 to 1, both included.
float random3(int x, int y, int z) {
    auto hash = static_cast<std::uint32_t>(x) * 374761393u + static_cast<std::uint32_t>(y) * 668265263u +
                static_cast<std::uint32_t>(z) * 2147483647u;
    hash = (hash ^ (hash >> 13)) * 1274126177u;
    return static_cast<float>((hash ^ (hash >> 16)) & 0xffff) / 65535;
}

// The hash picks a table entry, which saves a sine and a cosine per grid corner. Entry 16384 is a
// quarter turn, about (0, 1).
static Vec2 way_of_slope(int x, int y, int seed) {
    static const std::vector<Vec2> ways = [] {  // all gradient directions: a full turn in 65536 steps
        std::vector<Vec2> all(1 << 16);
        for (std::size_t i = 0; i < all.size(); ++i) {
            const float angle = static_cast<float>(i) / 65536 * tau;
            all[i] = {std::cos(angle), std::sin(angle)};
        }
        return all;
    }();
    std::uint32_t hash = static_cast<std::uint32_t>(x) * 0x8da6b343u ^
                         static_cast<std::uint32_t>(y) * 0xd8163841u ^
                         static_cast<std::uint32_t>(seed) * 0xcb1ab31fu;
    hash = (hash ^ hash >> 15) * 0x2c1b3c6du;
    hash = (hash ^ hash >> 12) * 0x297a2d39u;
    hash ^= hash >> 15;
    return ways[hash & 65535];
}

// The pattern repeats after `wrap` cells, which must not be 0. It is 0 at grid corners. Unit
// directions reach at most about 0.71 in the middle of a cell, so the factor 1.45 stretches the
// range to about -1 to 1.
float noise(float x, float y, int seed, int wrap) {
    const int left = static_cast<int>(std::floor(x)), top = static_cast<int>(std::floor(y));
    const float dx = x - static_cast<float>(left), dy = y - static_cast<float>(top);
    auto wrapped = [wrap](int cell) {
        // The remainder keeps the sign of `cell`: with a `wrap` of 8, cell -1 gives -1 and then 7.
        const int rest = cell % wrap;
        return rest < 0 ? rest + wrap : rest;
    };
    // Slope and curvature are 0 at both ends, so no creases show between cells.
    auto ease = [](float t) { return t * t * t * (t * (t * 6 - 15) + 10); };
    // The far side is wrapped separately, so the last cell blends into the first.
    const std::array columns{wrapped(left), wrapped(left + 1)}, rows{wrapped(top), wrapped(top + 1)};
    auto at = [&](std::size_t cx, std::size_t cy) {
        const Vec2 way = way_of_slope(columns[cx], rows[cy], seed);
        return way.x * (dx - static_cast<float>(cx)) + way.y * (dy - static_cast<float>(cy));
    };
    return 1.45f *
           qf::lerp(qf::lerp(at(0, 0), at(1, 0), ease(dx)), qf::lerp(at(0, 1), at(1, 1), ease(dx)), ease(dy));
}

float grain(Vec3 point) {
    Vec3 cell = glm::floor(point), f = point - cell;
    // Flattens the blend near the grid points, so that cells join smoothly: 0.25 becomes about
    // 0.16.
    f = f * f * (3.0f - 2.0f * f);
    int x = static_cast<int>(cell.x), y = static_cast<int>(cell.y), z = static_cast<int>(cell.z);
    auto row = [&](int dy, int dz) {
        return qf::lerp(random3(x, y + dy, z + dz), random3(x + 1, y + dy, z + dz), f.x);
    };
    return qf::lerp(qf::lerp(row(0, 0), row(1, 0), f.y), qf::lerp(row(0, 1), row(1, 1), f.y), f.z);
}

bool seam(Vec3 point, float width) {
    const Vec3 cell = glm::floor(point), in = point - cell;
    const int x = static_cast<int>(cell.x), y = static_cast<int>(cell.y), z = static_cast<int>(cell.z);
    // The centre of a cell is never near its sides, so most neighbours are too far away to matter.
    auto least = [](float in, int step) {
        // The least distance along one axis to any possible center in that cell. For `in` = 0.9 it
        // is 0.1 in the own cell, 0.3 in the next and 1.1 in the previous.
        const float out = step == 0  ? std::max({0.2f - in, in - 0.8f, 0.0f})
                          : step < 0 ? in + 0.2f
                                     : 1.2f - in;
        return out * out;
    };
    // Larger than any real value, which is at most 3 * 1.8 * 1.8.
    float nearest = 81, second = 81;  // squared distances to the centres of the nearest two cells
    // Starting with the point's own cell brings `second` down early, so more neighbours are
    // skipped.
    for (int dz : {0, -1, 1})
        for (int dy : {0, -1, 1})
            for (int dx : {0, -1, 1}) {
                // The small margin keeps rounding from skipping a cell that would count.
                if (least(in.x, dx) + least(in.y, dy) + least(in.z, dz) > second + 1e-3f) continue;
                const int cx = x + dx, cy = y + dy, cz = z + dz;
                const Vec3 center =
                    Vec3(cx, cy, cz) + 0.2f +
                    0.6f * Vec3(random3(cx, cy, cz), random3(cy, cz, cx + 7), random3(cz, cx, cy + 3));
                const float distance = glm::dot(center - point, center - point);
                // Must come before `nearest` changes. From 4 and 9, a distance of 1 moves the 4 to
                // `second`, while a distance of 6 replaces only the 9.
                second = std::min(second, std::max(distance, nearest));
                nearest = std::min(nearest, distance);
            }
    return std::sqrt(second) - std::sqrt(nearest) < width;
}

}
