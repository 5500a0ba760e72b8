#pragma once

#include "engine/base/color.hpp"
#include "engine/base/geometry.hpp"

#include <array>
#include <vector>

namespace qf {

// Rings that run over a lake after something fell into it.
class WaterWaves {
public:
    static constexpr std::size_t most = 4;  // a new one replaces the oldest
    static constexpr float lifetime_s = 2.4f;

    void start(Vec2 center, float radius);
    void step(float seconds);
    // Place, radius and age of each; unused entries are zero.
    std::array<Color, most> rings() const;

private:
    struct Wave {
        Vec2 center{0, 0};
        float radius = 0, age_s = 0;
    };
    std::vector<Wave> waves_;
};

}
