#pragma once

#include "engine/base/geometry.hpp"

#include <algorithm>
#include <array>
#include <limits>

namespace qf {

// Clockwise, from the upper corner.
inline std::array<Vec2, 4> diamond(Vec2 middle, Vec2 half) {
    return {middle - Vec2(0, half.y), middle + Vec2(half.x, 0), middle + Vec2(0, half.y),
            middle - Vec2(half.x, 0)};
}

// How many times `way` fits between a point and the edge of a room in that direction.
inline float room_ahead(const Rect& room, Vec2 from, Vec2 way) {
    float times = std::numeric_limits<float>::infinity();
    for (int axis : {0, 1}) {
        if (way[axis] == 0) continue;
        const float wall = way[axis] > 0 ? room.end()[axis] : room.pos[axis];
        times = std::min(times, (wall - from[axis]) / way[axis]);
    }
    return times;
}

}
