#pragma once

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>
#include <glm/vec2.hpp>

#include <cmath>

// Points, sizes and rectangles. y grows downwards, angles grow clockwise.
namespace qf {

using Vec2 = glm::vec2;
using Vec2i = glm::ivec2;

struct Rect {
    Vec2 pos{0, 0}, size{0, 0};

    Vec2 end() const { return pos + size; }
    Vec2 center() const { return pos + size * 0.5f; }
    bool contains(Vec2 point) const {
        return point.x >= pos.x && point.y >= pos.y && point.x < pos.x + size.x && point.y < pos.y + size.y;
    }
    bool overlaps(const Rect& other) const {
        return pos.x < other.end().x && other.pos.x < end().x && pos.y < other.end().y &&
               other.pos.y < end().y;
    }
    Rect grown(float by) const { return {pos - Vec2(by), size + Vec2(2 * by)}; }
    Rect clipped_to(const Rect& other) const {
        Vec2 from = glm::max(pos, other.pos);
        return {from, glm::max(glm::min(end(), other.end()) - from, Vec2(0))};
    }
    bool operator==(const Rect&) const = default;
};

// A translation, rotation and scale for everything drawn or measured inside it: x and y are the images of the
// unit axes.
struct Transform {
    Vec2 x{1, 0}, y{0, 1}, origin{0, 0};

    Vec2 operator()(Vec2 point) const { return x * point.x + y * point.y + origin; }
    Transform operator*(const Transform& inner) const {
        return {x * inner.x.x + y * inner.x.y, x * inner.y.x + y * inner.y.y, (*this)(inner.origin)};
    }
    Transform inverse() const;
    bool operator==(const Transform&) const = default;

    static Transform move(Vec2 by) { return {{1, 0}, {0, 1}, by}; }
    static Transform scale(Vec2 by) { return {{by.x, 0}, {0, by.y}, {0, 0}}; }
    static Transform turn(float radians);
};

constexpr float pi = 3.14159265358979f;
constexpr float tau = 2 * pi;

inline float lerp(float from, float to, float share) { return from + (to - from) * share; }
inline Vec2 lerp(Vec2 from, Vec2 to, float share) { return from + (to - from) * share; }
inline float angle_of(Vec2 direction) { return std::atan2(direction.y, direction.x); }
inline Vec2 direction_at(float radians) { return {std::cos(radians), std::sin(radians)}; }
inline Vec2 left_of(Vec2 way) { return {way.y, -way.x}; }  // same length, at a right angle

// The unit vector in the same direction; zero stays zero.
inline Vec2 direction_of(Vec2 vector) {
    float length = glm::length(vector);
    return length > 0 ? vector / length : Vec2(0);
}

}
