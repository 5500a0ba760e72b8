#pragma once

#include "game/items/worth.hpp"

#include <functional>

namespace qf {

// So long it takes to leave a level behind.
double minutes_at_level(int level);
int usual_forge_tier(int level);  // by whoever forges what they wear

inline constexpr double finds_per_minute = 5;  // of "workbench hunt"
ItemRecord random_find(Rng& rng, std::string_view class_id, int level);

// Somebody grows up to that level, tries on whatever they find or win, and wears what is worth its gold. Who
// counts hears of each find.
using CountFind = std::function<void(int level, stats::Beats)>;
Equipment found_gear(std::string_view class_id, int level, std::uint64_t seed, const CountFind& count = {});

}
