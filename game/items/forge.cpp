/*
 * Prices, upgrades and enchants items, and sums what their stats give. StatTotals keeps one entry
 * per stat name, which add_stats fills from one item or, called repeatedly, from many. Randomness
 * comes from the caller's Rng; no price is charged here.
 */
#include "game/items/forge.hpp"

#include "game/items/item_tables.hpp"
#include "game/items/rarity.hpp"
#include "game/items/roll_item.hpp"

#include <algorithm>
#include <cmath>

namespace qf {

void StatTotals::add(std::string_view stat, double value) {
    auto found = std::ranges::find(sums_, stat, &std::pair<std::string, double>::first);
    if (found == sums_.end())
        sums_.emplace_back(stat, value);
    else
        found->second += value;
}

// A stat that nothing has added reads as 0, and reading doesn't create an entry.
double StatTotals::operator[](std::string_view stat) const {
    auto found = std::ranges::find(sums_, stat, &std::pair<std::string, double>::first);
    return found == sums_.end() ? 0 : found->second;
}

namespace items {

static constexpr std::array<int, rarities.size()> sell_base{5, 12, 30, 75, 180, 220, 260, 300};
static constexpr int material_price = 15, rune_price = 60, forge_cost = 50;
static constexpr std::array<double, forge_max_tier + 1> forge_fail{0, 0, 0, 0, 0.25, 0.4};  // by tier

void add_stats(const ItemRecord& item, StatTotals& totals) {
    double scale = upgrade_scale(item);
    for (const Affix& affix : item.affixes) totals.add(affix.stat, affix.value * scale);
    // The enchant is added unscaled: upgrades strengthen affixes only.
    if (item.enchant) totals.add(item.enchant->stat, item.enchant->value);
}

StatTotals stat_totals(const ItemRecord& item) {
    StatTotals totals;
    add_stats(item, totals);
    return totals;
}

bool is_gear(const ItemRecord& item) { return from_word<GearSlot>(item.slot).has_value(); }

int sell_price(const ItemRecord& item) {
    if (item.slot == item_slot::material) return material_price;
    if (item.slot == item_slot::rune) return rune_price;
    // Each tier adds half the base price. Multiplying first keeps the halves: a base of 5 at tier
    // 1 gives 15 / 2 = 7.
    return sell_base[static_cast<std::size_t>(rarity_rank(item.rarity))] * (2 + item.upgrade_tier) / 2;
}

std::int64_t stack_price(const ItemRecord& item) {
    // Widened before the multiplication, so that a large stack doesn't overflow an int. An item
    // without a quantity counts as one.
    return std::int64_t(sell_price(item)) * item.qty.value_or(1);
}

// Doubles with each tier: 50, 100, 200 and so on. The tier must not be negative.
int upgrade_cost(const ItemRecord& item) { return forge_cost << item.upgrade_tier; }

double upgrade_fail_chance(const ItemRecord& item) {
    if (item.upgrade_tier >= forge_max_tier) return 0;
    // Indexed by the tier to be reached: going from 3 to 4 fails with 0.25.
    return forge_fail[static_cast<std::size_t>(item.upgrade_tier + 1)];
}

bool try_upgrade(Rng& rng, ItemRecord& item) {
    // A failed try leaves the item as it was, and at the highest tier no random number is drawn.
    if (item.upgrade_tier >= forge_max_tier || rng.chance(upgrade_fail_chance(item))) return false;
    ++item.upgrade_tier;
    // After the tier has risen, so that the stored power is calculated from the upgraded item.
    item.power = power(item);
    return true;
}

bool can_enchant(const ItemRecord& item) {
    return std::ranges::any_of(essence_def().enchant.applicable_slots,
                               [&](GearSlot slot) { return item.slot == word_of(slot); });
}

StatRange enchant_range() {
    const std::vector<StatRange>& mods = essence_def().enchant.stat_mods;
    return mods.empty() ? StatRange{"umbral_damage_pct", 4, 4} : mods.front();
}

double better_enchant_chance(double held) {
    const StatRange range = enchant_range();
    // Anything held below the range counts as just under its minimum, so the chance is at most 1.
    // In a range of 4 to 8, holding 6.5 counts as 6 and gives 2 / 5.
    const double better = range.max - std::max(std::floor(held), range.min - 1);
    return std::max(better, 0.0) / (range.max - range.min + 1);
}

Enchant roll_enchant(Rng& rng) {
    const StatRange range = enchant_range();
    const int value = rng.range(static_cast<int>(range.min), static_cast<int>(range.max));
    return {range.stat, static_cast<double>(value)};
}

std::optional<AttackBurn> attack_burn(const ItemRecord& item) {
    // Lower rarities of the same base have no burn.
    if (rarity_rank(item.rarity) < legendary_rank) return std::nullopt;
    const ItemBase* base = fixed_gear_base(item.base_id);
    return base ? base->legendary_attack_burn : std::nullopt;
}

}

}
