#include "game/content/progression.hpp"

namespace qf::progression {

int kills_between_levels(int first, int target) {
    int kills = 0;
    for (int level = first; level < target; ++level) kills += kills_for_level(level);
    return kills;
}

LevelStatus pre_mastery_status(int kills) {
    int left = std::max(kills, 0);
    for (int level = 1; level < mastery_start; ++level) {
        int need = kills_for_level(level);
        if (left < need) return {level, static_cast<double>(left) / need};
        left -= need;
    }
    return {mastery_start, 1};
}

MasteryStatus mastery_status(int kills) {
    int left = std::max(kills, 0);
    for (int level = mastery_start; level < mastery_cap; ++level) {
        int need = kills_for_level(level);
        if (left < need) return {level, 0, level - mastery_start, static_cast<double>(left) / need};
        left -= need;
    }
    int prestige = left / prestige_kills;
    int points = mastery_cap - mastery_start + std::min(prestige, prestige_reward_ranks) * prestige_points;
    return {mastery_cap, prestige, points, left % prestige_kills / static_cast<double>(prestige_kills)};
}

}
