#pragma once

#include "engine/base/rng.hpp"
#include "game/items/item_record.hpp"

// What a kill drops: which base for which class, how rare, and how good.
namespace qf::items {

struct LootRoll {
    bool elite = false;
    int level = 1;
    std::string_view class_id;  // "": no class, so all bases are equally likely
    std::string_view rarity;    // "": random
    double quality = 0;
    bool unarmed = false;  // the first drop is the weapon of the hunter's class
};
ItemRecord roll_loot(Rng& rng, const LootRoll& roll);

// Where the hunt's gear comes from. Bosses drop better gear than packs; the matriarch drops her blade.
enum class LootSource : std::uint8_t { kill, matriarch, duo, legendary };
ItemRecord roll_hunt_equipment(Rng& rng, LootSource source, const LootRoll& roll);

// Rolls an item whose base may have its own rarity weights, up to divine.
ItemRecord roll_signature_item(Rng& rng, std::string_view base_key, int level, double quality);

std::string_view pick_loot_base(Rng& rng, bool elite, std::string_view class_id = "");
std::string_view class_weapon_base(std::string_view class_id);

}
