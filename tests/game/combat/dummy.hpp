#pragma once

#include "game/stage/stage.hpp"

#include <vector>

namespace qf {

// Takes every blow and records its damage.
struct Dummy : Body {
    explicit Dummy(Vec2 at) : Body(Side::creatures) {
        place = at;
        hp = max_hp = 100000;
        body_radius = 6;
    }
    void take_damage(const Hit& hit) override {
        hp -= hit.amount;
        hits.push_back(hit.amount);
    }
    std::vector<float> hits;
};

}
