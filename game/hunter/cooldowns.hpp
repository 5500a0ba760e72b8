#pragma once

#include "game/stage/countdown.hpp"

#include <string>
#include <string_view>
#include <vector>

namespace qf {

// The cooldowns of skills. A skill and its alchemical variants share one.
class Cooldowns {
public:
    void start(std::string_view skill_id, float seconds);
    void step(float seconds) {
        for (Running& running : running_) running.left = counted_down(running.left, seconds);
    }
    void clear() { running_.clear(); }

    float left(std::string_view skill_id) const;
    float duration(std::string_view skill_id) const;

private:
    struct Running {
        std::string id;
        float left = 0, duration = 0;
    };
    const Running* find(std::string_view skill_id) const;  // returns null if it never ran

    std::vector<Running> running_;
};

}
