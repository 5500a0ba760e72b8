#pragma once

#include <cstdint>
#include <string_view>

// Hashes and noise that every peer and every run reckons alike. Worlds are built on them: never change a
// result.
namespace qf {

// Never negative when read as a signed number.
std::uint32_t hash32(std::string_view text);
std::uint32_t hash32(std::int64_t x, std::int64_t y, std::int64_t salt = 0);

// A fixed random value for a place, 0 to 1, both included.
double _speck(std::int64_t x, std::int64_t y, std::int64_t salt);

// Smooth hills over a lattice of specks, 0 to 1. At the default frequency a hill is 50 tiles wide.
double macro_noise(double x, double y, std::int64_t salt, double frequency = 0.02);

}
