#include "engine/base/hash.hpp"

#include <cmath>

namespace qf {

namespace {

constexpr std::uint32_t positive = 0x7fffffff;

std::uint32_t scattered(std::uint64_t value) {
    value ^= value >> 33;
    value *= 0xff51afd7ed558ccdull;
    value ^= value >> 33;
    value *= 0xc4ceb9fe1a85ec53ull;
    value ^= value >> 33;
    return static_cast<std::uint32_t>(value) & positive;
}

}

std::uint32_t hash32(std::string_view text) {
    std::uint64_t hash = 14695981039346656037ull;
    for (char c : text) hash = (hash ^ static_cast<unsigned char>(c)) * 1099511628211ull;
    return scattered(hash);
}

std::uint32_t hash32(std::int64_t x, std::int64_t y, std::int64_t salt) {
    auto mix = [](std::uint64_t sum, std::int64_t next) {
        return (sum ^ static_cast<std::uint64_t>(next)) * 0x9e3779b97f4a7c15ull + (sum >> 29);
    };
    return scattered(mix(mix(mix(0x2545f4914f6cdd1dull, x), y), salt));
}

double chance_at(std::int64_t x, std::int64_t y, std::int64_t salt) {
    std::uint64_t sum = static_cast<std::uint64_t>(x) * 374761393u +
                        static_cast<std::uint64_t>(y) * 668265263u +
                        static_cast<std::uint64_t>(salt) * 1442695041u;
    std::uint64_t low = sum & positive;
    std::uint64_t mixed = ((low ^ (low >> 13)) * 1274126177u) & positive;
    return static_cast<double>(mixed & 1023) / 1023.0;
}

double macro_noise(double x, double y, std::int64_t salt, double frequency) {
    double fx = x * frequency, fy = y * frequency;
    double left = std::floor(fx), top = std::floor(fy);
    auto ix = static_cast<std::int64_t>(left), iy = static_cast<std::int64_t>(top);
    auto eased = [](double u) { return u * u * (3 - 2 * u); };
    auto blend = [](double from, double to, double share) { return from + (to - from) * share; };
    double ux = eased(fx - left), uy = eased(fy - top);
    double upper = blend(chance_at(ix, iy, salt), chance_at(ix + 1, iy, salt), ux);
    double lower = blend(chance_at(ix, iy + 1, salt), chance_at(ix + 1, iy + 1, salt), ux);
    return blend(upper, lower, uy);
}

}
