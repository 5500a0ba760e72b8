#pragma once

#include "engine/base/geometry.hpp"

#include <optional>

namespace qf {

// The feet of whoever walks: one after the other comes down, every so many pixels.
struct Footfalls {
    static constexpr float stride_px = 20;

    float distance = 0;  // since the last one
    bool left_foot = false;

    // Where a foot comes down in this step, if one does.
    std::optional<Vec2> step(Vec2 at, Vec2 moved);
    float phase() const { return distance / stride_px; }
};

}
