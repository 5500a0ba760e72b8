#include "game/stage/footprint.hpp"

namespace qf {

namespace {

Vec2 nearest_of_lane(const Footprint& lane, Vec2 point) {
    return lane.at +
           lane.direction * glm::clamp(glm::dot(point - lane.at, lane.direction), 0.0f, lane.length);
}

}

bool Footprint::touches(Vec2 middle, float body_radius) const {
    const Vec2 nearest = shape == Shape::lane ? nearest_of_lane(*this, middle) : at;
    const Vec2 way = middle - nearest;
    const float distance = glm::length(way);
    if (distance > radius + body_radius) return false;
    if (shape != Shape::sector || distance <= body_radius / 2) return true;
    return glm::dot(direction_of(way), direction) >= std::cos(arc / 2);
}

Vec2 Footprint::push_direction(Vec2 middle) const {
    return shape == Shape::circle ? direction_of(middle - at) : direction;
}

}
