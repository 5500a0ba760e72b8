/*
 * Does arithmetic on several floats or 3D points at once, with the lane count chosen at compile
 * time. Comparisons yield a mask, which selects between two values per lane or is tested as a
 * whole with any. Code that shares these types must be built with the same processor flags,
 * because the lane count changes their size.
 */
#pragma once

#include "paint/toolbox/space.hpp"

#include <cstdint>

#ifdef __AVX2__
#include <immintrin.h>
#endif

// SIMD vectors of numbers, as wide as the processor supports. Each lane has exactly the same result as a
// scalar computation.
namespace qf::paint {

#if defined(__AVX512DQ__)
constexpr std::size_t lanes = 16;
#elif defined(__AVX2__)
constexpr std::size_t lanes = 8;
#else
constexpr std::size_t lanes = 4;
#endif
using Floats = float __attribute__((vector_size(4 * lanes)));
using LaneMask = std::int32_t __attribute__((vector_size(4 * lanes)));  // -1 for selected lanes, 0 for others

// Subtracting zero copies the number to each lane and keeps even -0, which adding zero would turn
// into +0.
inline Floats all(float value) { return value - Floats{}; }

inline bool any(LaneMask mask) {
#if defined(__AVX512DQ__)
    // Gathers the top bit of each lane, which is set in -1 and not in 0.
    return _mm512_movepi32_mask(reinterpret_cast<__m512i>(mask)) != 0;
#elif defined(__AVX2__)
    return _mm256_movemask_ps(reinterpret_cast<__m256>(mask)) != 0;
#else
    std::int32_t found = 0;
    for (std::size_t i = 0; i < lanes; ++i) found |= mask[i];
    return found != 0;
#endif
}

// If the lanes are equal or one is NaN, the comparison is false and `a` is returned, as with
// std::min.
inline Floats min(Floats a, Floats b) { return b < a ? b : a; }
inline Floats max(Floats a, Floats b) { return a < b ? b : a; }
inline Floats abs(Floats value) { return max(value, -value); }
inline Floats saturate(Floats value) { return min(max(value, Floats{}), all(1)); }
inline Floats root(Floats value) {
    for (std::size_t i = 0; i < lanes; ++i) value[i] = std::sqrt(value[i]);
    return value;
}

// One point per lane, or the same point in all lanes.
struct Points {
    Floats x, y, z;

    Points(Floats x, Floats y, Floats z) : x(x), y(y), z(z) {}
    // Deliberately implicit, so that a single Vec3 can be used in the operators below beside a set
    // of points.
    Points(Vec3 point) : x(all(point.x)), y(all(point.y)), z(all(point.z)) {}
    Vec3 operator[](std::size_t lane) const { return {x[lane], y[lane], z[lane]}; }
};

inline Points operator+(const Points& a, const Points& b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
inline Points operator-(const Points& a, const Points& b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
inline Points operator*(const Points& a, const Points& b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
inline Points operator*(const Points& a, Floats b) { return {a.x * b, a.y * b, a.z * b}; }
inline Floats dot(const Points& a, const Points& b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
inline Floats length(const Points& a) { return root(dot(a, a)); }
inline Points unit(const Points& a) {
    const Floats size = length(a);
    // Lanes too short to have a direction get `up`. The division still runs in them, even by zero,
    // but its result isn't selected.
    const LaneMask has_way = size > 1e-6f;
    return {has_way ? a.x / size : up.x, has_way ? a.y / size : up.y, has_way ? a.z / size : up.z};
}

}
