/*
 * Adds up the distance walked and, at each full stride, returns a point beside the path, on
 * alternating sides.
 */
#include "game/hunter/footfalls.hpp"

namespace qf {

std::optional<Vec2> Footfalls::step(Vec2 at, Vec2 moved) {
    constexpr float still = 0.05f, beside = 2.5f;  // pixels; a shorter step counts as standing
    const float length = glm::length(moved);
    if (length <= still) return std::nullopt;
    distance += length;
    if (distance < stride_px) return std::nullopt;
    // Keeps the rest for the next stride: 22 pixels leave 2.
    distance = std::fmod(distance, stride_px);
    left_foot = !left_foot;
    return at + left_of(moved / length) * (left_foot ? -beside : beside);
}

}
