#pragma once

#include "engine/base/geometry.hpp"

// Whether a blow's sector touches a round body, and where. Offsets are relative to the attacker.
namespace qf {

bool arc_touches_body(Vec2 offset, Vec2 facing, float reach, Vec2 edge, float radius);
Vec2 arc_contact_point(Vec2 offset, Vec2 facing, float reach, float half_angle, float radius);

// A sector that is tested against many bodies.
struct Arc {
    Vec2 facing{1, 0};
    float reach = 0, half_angle = 0;
    Vec2 edge{1, 0};

    Arc(Vec2 facing, float reach, float width_deg)
        : facing(facing),
          reach(reach),
          half_angle(glm::radians(glm::clamp(width_deg, 0.0f, 360.0f)) / 2),
          edge(direction_at(half_angle)) {}
    bool touches(Vec2 offset, float radius) const {
        return arc_touches_body(offset, facing, reach, edge, radius);
    }
    Vec2 contact(Vec2 offset, float radius) const {
        return arc_contact_point(offset, facing, reach, half_angle, radius);
    }
};

Vec2 nearest_on_segment(Vec2 point, Vec2 from, Vec2 to);

}
