#pragma once

#include "engine/base/geometry.hpp"

#include <glm/vec3.hpp>

#include <algorithm>

// The coordinates of all models: x to the right, y towards the viewer, as on the map, and z up.
namespace qf::paint {

using Vec3 = glm::vec3;

constexpr Vec3 up{0, 0, 1}, right{1, 0, 0}, near{0, 1, 0};

// The light in all pictures. It comes from the upper left and a little from the front, so that surfaces
// facing the viewer aren't black.
inline const Vec3 light = glm::normalize(Vec3(-0.56f, 0.41f, 0.76f));
// The same light for flat pictures: right, down, and out of the picture.
inline const Vec3 flat_light = glm::normalize(Vec3(-0.54f, -0.66f, 0.51f));

inline float saturate(float value) { return std::clamp(value, 0.0f, 1.0f); }
inline float between(float from, float to, float value) { return saturate((value - from) / (to - from)); }
inline float smooth(float from, float to, float value) {
    float t = between(from, to, value);
    return t * t * (3 - 2 * t);
}

inline Vec3 lerp(Vec3 from, Vec3 to, float share) { return from + (to - from) * share; }

// Returns the unit vector in that direction, or `up` for a zero vector.
inline Vec3 unit(Vec3 v) {
    float length = glm::length(v);
    return length > 1e-6f ? v / length : up;
}

// Counterclockwise if the axis points at you.
inline Vec3 turned(Vec3 v, Vec3 axis, float radians) {
    float c = std::cos(radians);
    return v * c + glm::cross(v, axis) * std::sin(radians) + axis * (glm::dot(axis, v) * (1 - c));
}

}
