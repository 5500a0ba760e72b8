#pragma once

#include "engine/base/rng.hpp"
#include "game/content/progression.hpp"
#include "game/items/item_record.hpp"

#include <span>

// Rolls gear: the values of its base, then affixes by weight, all scaled by its level.
namespace qf::items {

inline constexpr int inventory_cap = 40, max_rolled_affixes = 4;
inline constexpr int ilvl_cap = progression::ilvl_cap;

// Items, companions and mounts share one counter of ids, so no two things that a hunter owns have the same.
std::int64_t next_uid();
void bump_uid(std::int64_t to);  // after loading: the next id is above `to`

struct GearRoll {
    std::string_view base_key, rarity;
    int level = 1;
    double quality = 0;                          // 0 to 1: raises the minimum of each value
    std::span<const std::string> affinity = {};  // stats whose affixes are twice as likely
    std::int64_t uid = -1;                       // negative: the next free one
};
ItemRecord roll_item(Rng& rng, const GearRoll& roll);

// Scales a value whose range begins at level `since` to an item level. The result is whole, and at least 1.
double grown_value(double value, int level, int since = 1);

// A good roll of an affix at an item level, but not the best.
Affix good_affix(std::string_view affix_id, int level);

// The factor that the forge applies to each affix; enchants don't scale with it.
double upgrade_scale(const ItemRecord& item);
std::vector<Affix> effective_affixes(const ItemRecord& item);

int power(const ItemRecord& item);  // one number for the whole item; update the stored one after each change

}
