#pragma once

#include "engine/base/geometry.hpp"

#include <cstdint>
#include <string_view>

// Hashes and noise that give the same results on every machine and in every run. Worlds are generated from
// them, so results must never change.
namespace qf {

// The top bit is always 0, so the result is never negative as a signed number.
std::uint32_t hash32(std::string_view text);
std::uint32_t hash32(std::int64_t x, std::int64_t y, std::int64_t salt = 0);

// A unique key for each place, for sets and maps.
constexpr std::uint64_t packed(Vec2i place) {
    return std::uint64_t{static_cast<std::uint32_t>(place.x)} << 32 | static_cast<std::uint32_t>(place.y);
}

// A fixed random value for each place, from 0 to 1 inclusive.
double chance_at(std::int64_t x, std::int64_t y, std::int64_t salt);
inline float chance_at(Vec2 place, std::int64_t salt) {  // in whole pixels
    return static_cast<float>(
        chance_at(static_cast<std::int64_t>(place.x), static_cast<std::int64_t>(place.y), salt));
}

// Smooth noise from 0 to 1. At the default frequency, hills are 50 tiles wide.
double macro_noise(double x, double y, std::int64_t salt, double frequency = 0.02);

}
