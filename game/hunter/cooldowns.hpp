#pragma once

#include "game/skills/skill_def.hpp"
#include "game/stage/countdown.hpp"

#include <algorithm>
#include <vector>

namespace qf {

// The cooldowns of skills. A skill and its alchemical variants share one.
class Cooldowns {
public:
    void start(std::string_view skill_id, float seconds) { entry(skill_id) = {seconds, seconds}; }
    void step(float seconds) {
        for (Running& running : running_) running.time.left = counted_down(running.time.left, seconds);
    }
    void clear() { running_.clear(); }

    float left(std::string_view skill_id) const { return find(skill_id).left; }
    float duration(std::string_view skill_id) const { return find(skill_id).duration; }

private:
    struct Time {
        float left = 0, duration = 0;
    };
    struct Running {
        std::string id;
        Time time;
    };

    Time find(std::string_view skill_id) const {
        auto found = std::ranges::find(running_, base_skill_id(skill_id), &Running::id);
        return found == running_.end() ? Time() : found->time;
    }
    Time& entry(std::string_view skill_id) {
        auto found = std::ranges::find(running_, base_skill_id(skill_id), &Running::id);
        if (found != running_.end()) return found->time;
        return running_.emplace_back(std::string(base_skill_id(skill_id))).time;
    }
    std::vector<Running> running_;
};

}
