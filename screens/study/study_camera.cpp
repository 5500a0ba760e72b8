/*
 * Places the camera at a fixed offset from the hunter and projects points from there onto the
 * canvas. `apply` or `follow` has to run before projecting, since they work out the position and
 * the three axes that the other methods read.
 */
#include "screens/study/study_camera.hpp"

namespace qf {

namespace {

constexpr Vec3 upwards{0, 1, 0}, focus_height{0, 0.8f, 0};
constexpr Vec3 perspective_offset{0, 7.7f, 7}, isometric_offset{6, 6, 6};
constexpr float isometric_height = 9.3f;  // tiles from the canvas's top edge to its bottom edge
constexpr float half_field_deg = 24;

}

void StudyCamera::apply(Projection projection, Vec3 hunter) {
    projection_ = projection;
    follow(hunter, 1);
}

void StudyCamera::follow(Vec3 hunter, float share) {
    const bool isometric = projection_ == Projection::isometric;
    const Vec3 focus = hunter + focus_height, offset = isometric ? isometric_offset : perspective_offset;
    at_ += share * (focus + offset - at_);
    // In perspective the view turns towards the focus even while the camera lags behind; isometric
    // keeps its angle and only shifts.
    back_ = glm::normalize(isometric ? offset : at_ - focus);
    right_ = glm::normalize(glm::cross(upwards, back_));
    up_ = glm::cross(back_, right_);
}

Vec2 StudyCamera::screen_right() const {
    return projection_ == Projection::isometric ? glm::normalize(Vec2(1, -1)) : Vec2(1, 0);
}

Vec2 StudyCamera::ground_direction(Vec2 on_screen) const {
    const Vec2 right = screen_right(), up(right.y, -right.x);
    // Screen y points down, hence the minus. In isometric, (0, 1) becomes about (0.71, 0.71) on
    // the map.
    return on_screen.x * right - on_screen.y * up;
}

float StudyCamera::unit(Vec3 point) const {
    constexpr float nearest = 0.1f;
    if (projection_ == Projection::isometric) return canvas_.y / isometric_height;
    // The lower limit keeps the scale finite and positive for points at or behind the camera. At
    // the perspective offset, about 10.4 tiles away, a 360-pixel canvas gives about 39 pixels per
    // tile, much like isometric.
    return canvas_.y / (2 * std::tan(glm::radians(half_field_deg)) * std::max(depth(point), nearest));
}

Vec2 StudyCamera::operator()(Vec3 point) const {
    const Vec3 seen = point - at_;
    return canvas_ / 2.0f + unit(point) * Vec2(glm::dot(seen, right_), -glm::dot(seen, up_));
}

Vec3 StudyCamera::towards(Vec3 point) const {
    return projection_ == Projection::isometric ? back_ : at_ - point;
}

}
