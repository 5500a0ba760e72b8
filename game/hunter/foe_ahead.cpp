/*
 * Scans the foes once and keeps the nearest one within 260 pixels and in a cone around `way`, or
 * returns nothing.
 */
#include "game/hunter/foe_ahead.hpp"

#include "game/stage/stage.hpp"

namespace qf {

std::optional<Vec2> foe_ahead(const Body& hunter, Vec2 way) {
    constexpr float farthest = 260, widest = 0.25f;  // the cosine of about 75 degrees
    std::optional<Vec2> nearest;
    float nearest_px = farthest;
    for (const Body& foe : hunter.stage().foes_of(hunter)) {
        if (foe.bystander) continue;
        const Vec2 to = foe.place - hunter.place;
        const float distance = glm::length(to);
        // For a unit `way`, the dot product is distance times cosine. Comparing it with widest *
        // distance avoids a division by zero when both bodies share a place.
        if (distance >= nearest_px || glm::dot(to, way) < widest * distance) continue;
        nearest = foe.shot_target();
        nearest_px = distance;
    }
    return nearest;
}

}
