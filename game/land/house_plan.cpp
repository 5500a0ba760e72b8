#include "game/land/house_plan.hpp"

#include <cmath>

namespace qf {

namespace {

// Measures of a building's picture, unscaled and not mirrored, relative to the middle of its ground line.
struct Measures {
    float left, right, depth, door_center, door_width;
};

Measures measures(HouseKind kind) {
    switch (kind) {
        case HouseKind::dyer: return {-65, 65, 48, -6, 28};
        case HouseKind::wayhouse: return {-63, 63, 52, -24, 19};
        case HouseKind::watch_hall: return {-74, 74, 63, -6, 20};
        case HouseKind::annex: return {-39, 39, 45, 7, 21};
        case HouseKind::trail_lodge: return {-31, 31, 47, -8, 18};
        default: return {-27, 27, 44, 5, 20};  // the trail cottage
    }
}

constexpr float dyer_beside_neighbour = 18;  // its right edge in the watch town
constexpr float back_wall = 9, front_wall = 10, side_wall = 8, near_wall = 16;

Rect moved(Rect rect, Vec2 by) { return {rect.pos + by, rect.size}; }

}

Rect joined(const Rect& a, const Rect& b) {
    if (a.size == Vec2(0)) return b;
    Vec2 from = glm::min(a.pos, b.pos);
    return {from, glm::max(a.end(), b.end()) - from};
}

Vec2i house_key(Vec2 place) { return {floored(place.x / 8), floored(place.y / 8)}; }

HousePlan::HousePlan(const HouseFront& front) : front(front), key(house_key(front.place)) {
    if (front.kind == HouseKind::shelter) {
        bounds = moved({{-64, -54}, {128, 54}}, front.place);
        floor_area = moved({{-56, -45}, {112, 35}}, front.place);
        door = moved({{9, -11}, {27, 12}}, front.place);
        lamp = front.place + Vec2(-29, -51);
    } else {
        Measures m = measures(front.kind);
        if (front.shared_yard && front.kind == HouseKind::dyer) m.right = dyer_beside_neighbour;
        float side = front.mirrored ? -1.0f : 1.0f, scale = front.scale;
        float depth = std::round(m.depth * scale),
              left = std::round((front.mirrored ? -m.right : m.left) * scale);
        bounds = moved({{left, -depth}, {std::round((m.right - m.left) * scale), depth}}, front.place);
        floor_area = {bounds.pos + Vec2(side_wall, back_wall),
                      bounds.size - Vec2(2 * side_wall, back_wall + front_wall)};
        const float doorway = side * m.door_center - m.door_width / 2;
        door = moved({{doorway * scale, -11}, {m.door_width * scale, 12}}, front.place);
        lamp = bounds.pos + Vec2(std::min(34.0f, 0.32f * bounds.size.x), 3);
    }
    near = bounds.grown(near_wall);
}

void HousePlan::extend_sill() {
    float middle = door.center().x, left = std::min(front.place.x, middle) - 15,
          right = std::max(front.place.x, middle) + 15;
    porch = {{left, front.place.y}, {right - left, 20}};
    near = joined(near, porch.grown(near_wall));
}

}
