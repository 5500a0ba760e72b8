#include "game/items/roll_item.hpp"

#include "game/items/item_tables.hpp"
#include "game/items/rarity.hpp"

#include <algorithm>
#include <cmath>

namespace qf::items {

namespace {

// Values grow with each item level: up to level 60 for at most 20 levels, above 60 with every level.
constexpr double item_level_scale = 0.02, endgame_scale = 0.008;
constexpr int item_level_ramp_max = 20, ramp_end = 60;

std::int64_t last_uid = 0;

struct PoolEntry {
    const AffixDef* affix;
    const AffixTier* tier;
};

const AffixTier* tier_for(const AffixDef& affix, int level) {
    const AffixTier* best = nullptr;
    for (const AffixTier& tier : affix.tiers)
        if (tier.min_item_level <= level && (!best || tier.min_item_level >= best->min_item_level))
            best = &tier;
    return best;
}

double spawn_weight(const AffixDef& affix, GearSlot slot) {
    auto found = affix.spawn_weights.find(slot);
    return found == affix.spawn_weights.end() ? 0 : found->second;
}

double roll_value(Rng& rng, const StatRange& range, int level, double quality, int since = 1) {
    double floor = std::clamp(quality, 0.0, 1.0);
    double value = range.min + (range.max - range.min) * (floor + rng.unit() * (1 - floor));
    return grown_value(value, level, since);
}

// The affixes that a slot can have at a level, and their weights.
struct AffixPool {
    std::vector<PoolEntry> entries;
    std::vector<double> weights;

    AffixPool(GearSlot slot, int level, std::span<const std::string> affinity) {
        for (std::string_view id : affix_ids) {
            const AffixDef* affix = affix_def(id);
            const AffixTier* tier = affix ? tier_for(*affix, level) : nullptr;
            double weight = affix ? spawn_weight(*affix, slot) : 0;
            if (!tier || weight <= 0) continue;
            bool favoured = std::ranges::find(affinity, tier->stat) != affinity.end();
            entries.push_back({affix, tier});
            weights.push_back(favoured ? 2 * weight : weight);
        }
    }

    PoolEntry draw(Rng& rng) {  // each affix is drawn only once
        int at = weighted_pick(rng, weights);
        PoolEntry entry = entries[static_cast<std::size_t>(at)];
        entries.erase(entries.begin() + at);
        weights.erase(weights.begin() + at);
        return entry;
    }
};

}

std::int64_t next_uid() { return ++last_uid; }
void bump_uid(std::int64_t to) { last_uid = std::max(last_uid, to); }

double grown_value(double value, int level, int since) {
    int ramp = std::clamp(std::min(level, ramp_end) - std::max(since, 1), 0, item_level_ramp_max);
    double endgame = 1 + endgame_scale * std::max(0, level - std::max(since, ramp_end));
    return std::max(std::round(value * (1 + item_level_scale * ramp) * endgame), 1.0);
}

Affix good_affix(std::string_view affix_id, int level) {
    const AffixTier& tier = *tier_for(*affix_def(affix_id), level);
    const double value = std::lerp(tier.min, tier.max, 0.65);
    return {tier.stat, grown_value(value, level, tier.min_item_level), {}, tier.tier};
}

ItemRecord roll_item(Rng& rng, const GearRoll& roll) {
    static const ItemBase unknown_base;
    const ItemBase* found = item_base(roll.base_key);
    const ItemBase& base = found ? *found : unknown_base;
    int level = std::clamp(roll.level, 1, ilvl_cap);

    ItemRecord item;
    item.base_id = "core.item." + std::string(roll.base_key);
    item.slot = word_of(base.slot);
    item.rarity = roll.rarity;
    item.ilvl = level;
    item.sprite_key = base.slot != GearSlot::weapon ? item.slot
                      : base.weapon_class.empty()   ? "weapon"
                                                    : base.weapon_class;
    if (!base.hunt_signature_rarity_weights.empty()) item.hunt_signature = false;
    for (const StatRange& mod : base.implicit_mods)
        item.affixes.push_back({mod.stat, roll_value(rng, mod, level, roll.quality), true, {}});

    AffixPool pool(base.slot, level, roll.affinity);
    std::string prefix, suffix;
    int count = std::min(rarity_rank(roll.rarity), max_rolled_affixes);
    for (; count > 0 && !pool.entries.empty(); --count) {
        auto [affix, tier] = pool.draw(rng);
        double value = roll_value(rng, *tier, level, roll.quality, tier->min_item_level);
        item.affixes.push_back({tier->stat, value, {}, tier->tier});
        if (affix->kind == "prefix" && prefix.empty()) prefix = affix->name.en + " ";
        if (affix->kind == "suffix" && suffix.empty()) suffix = " " + affix->name.en;
    }

    item.name = prefix + (found ? base.name.en : std::string(roll.base_key)) + suffix;
    item.uid = roll.uid < 0 ? next_uid() : roll.uid;
    item.power = power(item);
    return item;
}

double upgrade_scale(const ItemRecord& item) { return 1 + 0.1 * item.upgrade_tier; }

std::vector<Affix> effective_affixes(const ItemRecord& item) {
    std::vector<Affix> affixes = item.affixes;
    for (Affix& affix : affixes) affix.value *= upgrade_scale(item);
    return affixes;
}

int power(const ItemRecord& item) {
    double sum = 8 * std::min(rarity_rank(item.rarity), max_rolled_affixes) + 6 * item.upgrade_tier;
    for (const Affix& affix : item.affixes) sum += std::abs(affix.value * upgrade_scale(item));
    if (item.enchant) sum += std::abs(item.enchant->value);
    return saturated<int>(std::round(sum));
}

}
