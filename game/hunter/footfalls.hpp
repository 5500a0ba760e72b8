#pragma once

#include "engine/base/geometry.hpp"

#include <optional>

namespace qf {

// Alternates the feet of a walking body: one touches the ground every `stride_px` pixels.
struct Footfalls {
    static constexpr float stride_px = 20;

    float distance = 0;  // since the last footfall
    bool left_foot = false;

    // Returns where a foot touches the ground in this step, if one does.
    std::optional<Vec2> step(Vec2 at, Vec2 moved);
    float phase() const { return distance / stride_px; }
};

}
