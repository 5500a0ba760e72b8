#pragma once

#include <algorithm>

// How many kills a level costs, and how much stronger it makes creatures and companions. A hunter with gear
// of their level grows by the same curve, so fights last as long at level 100 as at level 1.
namespace qf::progression {

inline constexpr int level_cap = 100, ilvl_cap = 100;
inline constexpr int mastery_start = 60;  // ordinary levels end here, and mastery begins
inline constexpr int mastery_cap = level_cap;
inline constexpr int prestige_kills = 100, prestige_reward_ranks = 5, prestige_points = 2;
inline constexpr int points_per_level = 5, attribute_count = 5;
inline constexpr double attr_pct = 0.02;       // what a point of an attribute gives
inline constexpr double gear_rate = 1.6 / 59;  // item level 60 is 2.6 times as strong as item level 1
inline constexpr double boss_edge = 1.5;       // bosses outgrow the hunter
inline constexpr double armor_k_base = 150;

constexpr int clamp_level(int level) { return std::clamp(level, 1, level_cap); }

// --- kill credits ---

constexpr int kills_for_level(int level) { return level <= 1 ? 6 : 10 + level / 2; }
int kills_between_levels(int first, int target);

struct LevelStatus {
    int level;
    double progress;  // 0 to 1: the paid part of the next level
};
LevelStatus pre_mastery_status(int kills);  // credits since level 1; ends at level 60

struct MasteryStatus {
    int level, prestige, points;
    double progress;
};
MasteryStatus mastery_status(int kills);  // credits since level 60

// --- strength ---

constexpr int points_at(int level) { return points_per_level * clamp_level(level); }
constexpr int per_attribute(int level) { return points_at(level) / attribute_count; }
constexpr double attribute_curve(int level) { return 1 + attr_pct * per_attribute(level); }
constexpr double gear_curve(int level) { return 1 + gear_rate * (std::clamp(level, 1, ilvl_cap) - 1); }
constexpr double curve(int level) { return attribute_curve(level) / attribute_curve(1) * gear_curve(level); }
constexpr double power_mult(int level, double edge = 1) { return 1 + edge * (curve(level) - 1); }

// The armour value that halves physical damage
constexpr double armor_k(int level) { return armor_k_base * curve(level); }

}
