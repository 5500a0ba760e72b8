#pragma once

#include "engine/base/color.hpp"
#include "engine/base/rng.hpp"
#include "game/content/rarities.hpp"

#include <span>
#include <string_view>

// Ranks of rarities. Ordinary loot ends at legendary; the three above only come from signature drops.
namespace qf::items {

using qf::rarities;
inline constexpr int legendary_rank = 4;

int rarity_rank(std::string_view rarity);  // 0 for unknown words
Color rarity_color(std::string_view rarity);

// Returns a random index by weight; the last one if all weights are 0, -1 if there are none.
int weighted_pick(Rng& rng, std::span<const double> weights);

std::string_view roll_rarity(Rng& rng, bool elite);

}
