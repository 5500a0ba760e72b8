#pragma once

#include "game/items/worth.hpp"

#include <functional>

namespace qf {

// How long it takes to reach the next level.
double minutes_at_level(int level);
int usual_forge_tier(int level);  // for hunters who upgrade what they wear

inline constexpr double finds_per_minute = 5;  // as "workbench hunt" measures
ItemRecord random_find(Rng& rng, std::string_view class_id, int level);

// Simulates a hunter who grows up to that level, tries on all gear found or won, and wears what is worth its
// gold. Calls `count` for each find.
using CountFind = std::function<void(int level, stats::Beats)>;
Equipment found_gear(std::string_view class_id, int level, std::uint64_t seed, const CountFind& count = {});

}
