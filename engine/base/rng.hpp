#pragma once

#include "engine/base/geometry.hpp"

#include <cstdint>

namespace qf {

// The game's random number generator. A seed gives the same numbers on every platform, so peers agree.
class Rng {
public:
    explicit Rng(std::uint64_t seed = 0) { reseed(seed); }
    static Rng from_entropy();  // for results that needn't be repeatable

    void reseed(std::uint64_t seed);
    std::uint32_t next();                // all 32 bits
    double unit();                       // 0 to 1, never 1 itself
    int range(int lowest, int highest);  // both included
    float range(float from, float to);
    double range(double from, double to);
    bool chance(double probability) { return unit() < probability; }
    double normal(double mean = 0, double deviation = 1);
    Vec2 direction();
    template <class List>
    auto& pick(List& list) {  // the list must not be empty
        return list[static_cast<std::size_t>(range(0, static_cast<int>(list.size()) - 1))];
    }

private:
    std::uint64_t state_ = 0;
};

}
