#pragma once

#include "engine/base/rng.hpp"
#include "game/items/item_record.hpp"

// What a kill leaves: which base for whom, how rare, how good.
namespace qf::items {

struct LootRoll {
    bool elite = false;
    int level = 1;
    std::string_view class_id;  // "": nobody's, so from all bases alike
    std::string_view rarity;    // "": chance decides
    double quality = 0;
    bool unarmed = false;  // the weapon of their class comes first
};
ItemRecord roll_loot(Rng& rng, const LootRoll& roll);

// Where the hunt's gear comes from. Bosses leave better gear than packs; the matriarch leaves her blade.
enum class LootSource : std::uint8_t { kill, matriarch, duo, legendary };
ItemRecord roll_hunt_equipment(Rng& rng, LootSource source, const LootRoll& roll);

// An item whose base may have a rarity ladder of its own, up to divine.
ItemRecord roll_signature_item(Rng& rng, std::string_view base_key, int level, double quality);

std::string_view pick_loot_base(Rng& rng, bool elite, std::string_view class_id = "");
std::string_view class_weapon_base(std::string_view class_id);

}
