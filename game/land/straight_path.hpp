#pragma once

#include "engine/base/geometry.hpp"

#include <algorithm>
#include <cmath>

namespace qf {

// Whether `passes` holds at every point of a straight line. Checks it every 4 pixels, including both ends.
template <class Passes>
bool all_along(Vec2 from, Vec2 to, Passes&& passes) {
    int steps = std::max(1, static_cast<int>(std::ceil(glm::distance(from, to) / 4)));
    for (int i = 0; i <= steps; ++i)
        if (!passes(from + (to - from) * (static_cast<float>(i) / static_cast<float>(steps)))) return false;
    return true;
}

}
