#include "engine/base/rng.hpp"

#include <cmath>
#include <random>

namespace qf {

namespace {
constexpr std::uint64_t multiplier = 6364136223846793005ull, increment = 1442695040888963407ull;
}

Rng Rng::from_entropy() {
    std::random_device device;
    return Rng((std::uint64_t(device()) << 32) | device());
}

void Rng::reseed(std::uint64_t seed) {
    state_ = 0;
    next();
    state_ += seed;
    next();
}

std::uint32_t Rng::next() {
    std::uint64_t old = state_;
    state_ = old * multiplier + increment;
    auto mixed = static_cast<std::uint32_t>(((old >> 18) ^ old) >> 27);
    auto turn = static_cast<std::uint32_t>(old >> 59);
    return (mixed >> turn) | (mixed << ((32 - turn) & 31));
}

double Rng::unit() {
    std::uint64_t high = next() >> 5, low = next() >> 6;
    return (high * 67108864.0 + low) / 9007199254740992.0;
}

int Rng::range(int lowest, int highest) {
    if (highest <= lowest) return lowest;
    std::uint64_t count = static_cast<std::uint64_t>(std::int64_t(highest) - lowest) + 1;
    return static_cast<int>(lowest + static_cast<std::int64_t>((next() * count) >> 32));
}

float Rng::range(float from, float to) { return static_cast<float>(range(double(from), double(to))); }

double Rng::range(double from, double to) { return from + (to - from) * unit(); }

double Rng::normal(double mean, double deviation) {
    double radius = std::sqrt(-2 * std::log(1 - unit()));
    return mean + deviation * radius * std::cos(double(tau) * unit());
}

Vec2 Rng::direction() { return direction_at(static_cast<float>(unit()) * tau); }

}
