/*
 * Tests a round body against a sector and finds the point at which a blow meets it. Both work from
 * the body's offset to the attacker, and they need a facing and an edge of length 1.
 */
#include "game/combat/arc_contact.hpp"

#include <algorithm>

namespace qf {

namespace {

float cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }

}

bool arc_touches_body(Vec2 offset, Vec2 facing, float reach, Vec2 edge, float radius) {
    const float farthest = reach + radius;
    if (glm::dot(offset, offset) > farthest * farthest) return false;
    const Vec2 folded(glm::dot(offset, facing), std::abs(cross(offset, facing)));  // symmetrical
    const float side = cross(edge, folded);
    // A negative side puts the body's centre between the facing and the edge. Exactly on the
    // edge's line, the dot product rules out centres behind the attacker.
    if (side < 0 || (side == 0 && glm::dot(edge, folded) >= 0)) return true;
    const Vec2 nearest = edge * glm::clamp(glm::dot(folded, edge), 0.0f, reach);
    return glm::dot(folded - nearest, folded - nearest) <= radius * radius;
}

Vec2 arc_contact_point(Vec2 offset, Vec2 facing, float reach, float half_angle, float radius) {
    const float turned = std::atan2(cross(facing, offset), glm::dot(facing, offset));
    const Vec2 ray = direction_at(angle_of(facing) + glm::clamp(turned, -half_angle, half_angle));
    const float aside = cross(offset, ray);
    // Where the ray enters the circle: with a body of radius 10 straight ahead at 50, it is 40. A
    // ray that misses uses its point nearest to the centre.
    const float entry = glm::dot(offset, ray) - std::sqrt(std::max(radius * radius - aside * aside, 0.0f));
    return ray * glm::clamp(entry, 0.0f, reach);
}

Vec2 nearest_on_segment(Vec2 point, Vec2 from, Vec2 to) {
    const Vec2 way = to - from;
    const float length = glm::dot(way, way);
    return length > 0 ? from + way * glm::clamp(glm::dot(point - from, way) / length, 0.0f, 1.0f) : from;
}

}
