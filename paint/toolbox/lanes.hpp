#pragma once

#include "paint/toolbox/space.hpp"

#include <cstdint>

// Eight numbers reckoned with at once, as processors can. Each gets the very bits that it would get alone.
namespace qf::paint {

constexpr std::size_t lanes = 8;
using Eight = float __attribute__((vector_size(4 * lanes)));
using Which =
    std::int32_t __attribute__((vector_size(4 * lanes)));  // of the eight: -1, or 0 for those not meant

inline Eight eight(float value) { return value - Eight{}; }

inline bool any(Which which) {
    using Pairs = std::int64_t __attribute__((vector_size(4 * lanes)));
    const auto pairs = reinterpret_cast<Pairs>(which);
    return (pairs[0] | pairs[1] | pairs[2] | pairs[3]) != 0;
}

inline Eight min(Eight a, Eight b) { return b < a ? b : a; }
inline Eight max(Eight a, Eight b) { return a < b ? b : a; }
inline Eight abs(Eight value) { return max(value, -value); }
inline Eight share(Eight value) { return min(max(value, Eight{}), eight(1)); }
inline Eight root(Eight value) {
    for (std::size_t i = 0; i < lanes; ++i) value[i] = std::sqrt(value[i]);
    return value;
}

// Eight points, or one that stands for all.
struct Points {
    Eight x, y, z;

    Points(Eight x, Eight y, Eight z) : x(x), y(y), z(z) {}
    Points(Vec3 point) : x(eight(point.x)), y(eight(point.y)), z(eight(point.z)) {}
    Vec3 operator[](std::size_t lane) const { return {x[lane], y[lane], z[lane]}; }
};

inline Points operator+(const Points& a, const Points& b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
inline Points operator-(const Points& a, const Points& b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
inline Points operator*(const Points& a, const Points& b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
inline Points operator*(const Points& a, Eight b) { return {a.x * b, a.y * b, a.z * b}; }
inline Eight dot(const Points& a, const Points& b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
inline Eight length(const Points& a) { return root(dot(a, a)); }
inline Points unit(const Points& a) {
    const Eight size = length(a);
    const Which has_way = size > 1e-6f;
    return {has_way ? a.x / size : up.x, has_way ? a.y / size : up.y, has_way ? a.z / size : up.z};
}

}
