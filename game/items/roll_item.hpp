#pragma once

#include "engine/base/rng.hpp"
#include "game/content/progression.hpp"
#include "game/items/item_record.hpp"

#include <span>

// How a piece of gear comes to be: values of its base, then affixes by weight, all growing with its level.
namespace qf::items {

inline constexpr int inventory_cap = 40, max_rolled_affixes = 4;
inline constexpr int ilvl_cap = progression::ilvl_cap;

// Items, companions and mounts share one count of ids, so no two things that a hunter owns have the same.
std::int64_t next_uid();
void bump_uid(std::int64_t to);  // after loading: the next id lies above `to`

struct GearRoll {
    std::string_view base_key, rarity;
    int level = 1;
    double quality = 0;                          // 0 to 1: raises the least that each value can be
    std::span<const std::string> affinity = {};  // stats whose affixes come twice as often
    std::int64_t uid = -1;                       // negative: the next one
};
ItemRecord roll_item(Rng& rng, const GearRoll& roll);

// What a value becomes at an item level, when its range begins at the level `since`: whole, and at least 1.
double grown_value(double value, int level, int since = 1);

// What chance makes of an affix at an item level on a good day, though not on the best.
Affix good_affix(std::string_view affix_id, int level);

// What the forge makes of each affix; an enchant does not grow with it.
double upgrade_scale(const ItemRecord& item);
std::vector<Affix> effective_affixes(const ItemRecord& item);

int power(const ItemRecord& item);  // one figure for a whole item; store it after each change

}
