#pragma once

#include "engine/base/geometry.hpp"
#include "engine/records/fields.hpp"

namespace qf {

using Vec3 = glm::vec3;  // one unit is a tile; y points up, and z down the map

inline Vec3 on_ground(Vec2 place) { return {place.x, 0, place.y}; }

WORDS(Projection, perspective, isometric);

// Two ways to look at the hunter from above. It follows them, and everything is seen through it.
class StudyCamera {
public:
    explicit StudyCamera(Vec2 canvas) : canvas_(canvas) {}

    void apply(Projection projection, Vec3 hunter);  // there at once
    void follow(Vec3 hunter, float share);           // so much of the way that is left
    Projection projection() const { return projection_; }

    // Where one walks who is led that way on the screen.
    Vec2 ground_direction(Vec2 on_screen) const;
    Vec2 screen_right() const;

    Vec2 operator()(Vec3 point) const;       // where it is seen on the canvas
    float unit(Vec3 point) const;            // canvas pixels to one tile there
    float upright() const { return up_.y; }  // how long what stands looks, seen from above
    float depth(Vec3 point) const { return glm::dot(at_ - point, back_); }
    Vec3 towards(Vec3 point) const;  // from there to the camera
    Vec3 right() const { return right_; }
    Vec3 back() const { return back_; }
    Vec2 canvas() const { return canvas_; }

private:
    Vec2 canvas_;
    Projection projection_ = Projection::perspective;
    Vec3 at_{0}, right_{1, 0, 0}, up_{0, 1, 0}, back_{0, 0, 1};
};

}
