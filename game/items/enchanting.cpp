/*
 * Tells the range of an essence's enchant and the chance that a new roll beats the held one.
 */
#include "game/items/enchanting.hpp"

#include <algorithm>
#include <cmath>

namespace qf::ProtoItems {

StatRange enchant_range() {
    const std::vector<StatRange>& mods = essence_def().enchant.stat_mods;
    return mods.empty() ? StatRange{"umbral_damage_pct", 4, 4} : mods.front();
}

double better_enchant_chance(const ItemRecord& item) {
    const StatRange range = enchant_range();
    if (!item.enchant || item.enchant->stat != range.stat) return 1;
    // With a range of 4 to 8 and 6 held, 2 of 5 values are better: 0.4.
    const double better = range.max - std::max(std::floor(item.enchant->value), range.min - 1);
    return std::max(better, 0.0) / (range.max - range.min + 1);
}

}
