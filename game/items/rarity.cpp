#include "game/items/rarity.hpp"

#include <algorithm>
#include <numeric>

namespace qf::items {

static constexpr std::array<double, 5> normal_weights{55, 30, 11, 3.5, 0.5}, elite_weights{0, 40, 35, 20, 5};

int rarity_rank(std::string_view rarity) {
    auto found = std::ranges::find(rarities, rarity);
    return found == rarities.end() ? 0 : static_cast<int>(found - rarities.begin());
}

Color rarity_color(std::string_view rarity) {
    auto found = std::ranges::find(rarities, rarity);
    if (found == rarities.end()) return {};
    return rarity_colors[static_cast<std::size_t>(found - rarities.begin())];
}

int weighted_pick(Rng& rng, std::span<const double> weights) {
    double left = rng.unit() * std::accumulate(weights.begin(), weights.end(), 0.0);
    for (std::size_t i = 0; i < weights.size(); ++i) {
        left -= weights[i];
        if (left < 0) return static_cast<int>(i);
    }
    return static_cast<int>(weights.size()) - 1;
}

std::string_view roll_rarity(Rng& rng, bool elite) {
    return rarities[static_cast<std::size_t>(weighted_pick(rng, elite ? elite_weights : normal_weights))];
}

}
