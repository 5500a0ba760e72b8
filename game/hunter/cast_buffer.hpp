#pragma once

#include "engine/base/geometry.hpp"
#include "game/stage/intent.hpp"

#include <string>
#include <vector>

namespace qf {

// A cast requested just before it became possible. Its aim is fixed at the request: a place, or a direction
// from wherever the hunter is when it fires.
struct BufferedCast {
    CastSlot slot = 0;
    std::string skill_id;
    bool directional = false;
    Vec2 aim{0, 0};
    float left = 0;  // seconds
};

class CastBuffer {
public:
    static constexpr float window_s = 0.15f;  // also used for attacks and dodges

    void add(BufferedCast cast) {         // one for each slot
        cast.left = window_s + 0.00001f;  // nine steps, regardless of rounding
        for (BufferedCast& other : casts)
            if (other.slot == cast.slot) return void(other = std::move(cast));
        casts.push_back(std::move(cast));
    }
    void clear() { casts.clear(); }

    std::vector<BufferedCast> casts;
};

}
