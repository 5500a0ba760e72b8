#include "paint/toolbox/noise.hpp"

#include <cmath>

namespace qf::paint {

float speck3(int x, int y, int z) {
    auto hash = static_cast<std::uint32_t>(x) * 374761393u + static_cast<std::uint32_t>(y) * 668265263u +
                static_cast<std::uint32_t>(z) * 2147483647u;
    hash = (hash ^ (hash >> 13)) * 1274126177u;
    return static_cast<float>((hash ^ (hash >> 16)) & 0xffff) / 65535;
}

static float slope(int x, int y, int seed, float dx, float dy) {
    std::uint32_t hash = static_cast<std::uint32_t>(x) * 0x8da6b343u ^
                         static_cast<std::uint32_t>(y) * 0xd8163841u ^
                         static_cast<std::uint32_t>(seed) * 0xcb1ab31fu;
    hash = (hash ^ hash >> 15) * 0x2c1b3c6du;
    hash = (hash ^ hash >> 12) * 0x297a2d39u;
    hash ^= hash >> 15;
    float angle = static_cast<float>(hash & 65535) / 65536 * tau;
    return std::cos(angle) * dx + std::sin(angle) * dy;
}

float hills(float x, float y, int seed, int wrap) {
    int left = static_cast<int>(std::floor(x)), top = static_cast<int>(std::floor(y));
    float dx = x - static_cast<float>(left), dy = y - static_cast<float>(top);
    auto wrapped = [wrap](int cell) { return ((cell % wrap) + wrap) % wrap; };
    auto ease = [](float t) { return t * t * t * (t * (t * 6 - 15) + 10); };
    auto at = [&](int cx, int cy) {
        return slope(wrapped(left + cx), wrapped(top + cy), seed, dx - static_cast<float>(cx),
                     dy - static_cast<float>(cy));
    };
    return 1.45f *
           qf::lerp(qf::lerp(at(0, 0), at(1, 0), ease(dx)), qf::lerp(at(0, 1), at(1, 1), ease(dx)), ease(dy));
}

float grain(Vec3 point) {
    Vec3 cell = glm::floor(point), f = point - cell;
    f = f * f * (3.0f - 2.0f * f);
    int x = static_cast<int>(cell.x), y = static_cast<int>(cell.y), z = static_cast<int>(cell.z);
    auto row = [&](int dy, int dz) {
        return qf::lerp(speck3(x, y + dy, z + dz), speck3(x + 1, y + dy, z + dz), f.x);
    };
    return qf::lerp(qf::lerp(row(0, 0), row(1, 0), f.y), qf::lerp(row(0, 1), row(1, 1), f.y), f.z);
}

bool seam(Vec3 point, float width) {
    int x = static_cast<int>(std::floor(point.x)), y = static_cast<int>(std::floor(point.y)),
        z = static_cast<int>(std::floor(point.z));
    float nearest = 81, second = 81;  // squared distances to the centres of the nearest two cells
    for (int i = 0; i < 27; ++i) {
        int cx = x + i % 3 - 1, cy = y + i / 3 % 3 - 1, cz = z + i / 9 - 1;
        Vec3 center = Vec3(cx, cy, cz) + 0.2f +
                      0.6f * Vec3(speck3(cx, cy, cz), speck3(cy, cz, cx + 7), speck3(cz, cx, cy + 3));
        float distance = glm::dot(center - point, center - point);
        second = std::min(second, std::max(distance, nearest));
        nearest = std::min(nearest, distance);
    }
    return std::sqrt(second) - std::sqrt(nearest) < width;
}

}
