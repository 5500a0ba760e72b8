#pragma once

#include "engine/base/geometry.hpp"
#include "engine/records/fields.hpp"

namespace qf {

using Vec3 = glm::vec3;  // one unit is a tile; y points up, and z down the map

inline Vec3 on_ground(Vec2 place) { return {place.x, 0, place.y}; }

WORDS(Projection, perspective, isometric);

// Follows the hunter from above, with a choice of two projections.
class StudyCamera {
public:
    explicit StudyCamera(Vec2 canvas) : canvas_(canvas) {}

    void apply(Projection projection, Vec3 hunter);  // moves there at once
    void follow(Vec3 hunter, float share);           // moves by this share of the remaining way
    Projection projection() const { return projection_; }

    // The direction on the ground that looks like this one on the screen.
    Vec2 ground_direction(Vec2 on_screen) const;
    Vec2 screen_right() const;

    Vec2 operator()(Vec3 point) const;       // where the point is on the canvas
    float unit(Vec3 point) const;            // canvas pixels per tile at that point
    float upright() const { return up_.y; }  // how much upright things are shortened when seen from above
    float depth(Vec3 point) const { return glm::dot(at_ - point, back_); }
    Vec3 towards(Vec3 point) const;  // from the point to the camera
    Vec3 right() const { return right_; }
    Vec3 back() const { return back_; }
    Vec2 canvas() const { return canvas_; }

private:
    Vec2 canvas_;
    Projection projection_ = Projection::perspective;
    Vec3 at_{0}, right_{1, 0, 0}, up_{0, 1, 0}, back_{0, 0, 1};
};

}
