#include "game/items/loot.hpp"

#include "game/items/item_tables.hpp"
#include "game/items/rarity.hpp"
#include "game/items/roll_item.hpp"

#include <algorithm>

namespace qf::items {

namespace {

constexpr std::string_view matriarch_blade = "emberfang_blade", common_staff = "emberglass_staff";

struct LootBases {
    std::vector<std::string_view> normal{common_staff}, elite{matriarch_blade};

    LootBases() {
        std::vector<std::string_view> elite_only;
        for (const ArmorSetDef& set : armor_sets()) {
            if (set.trophy) continue;
            for (const auto& [slot, base_id] : set.pieces)
                (set.elite_drop ? elite_only : normal).push_back(content_key(base_id));
        }
        normal.insert(normal.end(), {"duskwarden_amulet", "palecrown_signet"});
        elite.insert(elite.end(), normal.begin(), normal.end());
        elite.insert(elite.end(), elite_only.begin(), elite_only.end());
    }
};

const std::vector<std::string_view>& loot_bases(bool elite) {
    static const LootBases bases;
    return elite ? bases.elite : bases.normal;
}

bool is_armor(std::string_view key) {
    const ItemBase* base = item_base(key);
    constexpr std::array armor{GearSlot::chest, GearSlot::helm, GearSlot::boots};
    return base && std::ranges::find(armor, base->slot) != armor.end();
}

// Elites drop armour of the class's own set three times as often as other armour.
double elite_weight(std::string_view key, const ArmorSetDef* preferred) {
    if (!preferred || !is_armor(key)) return 1;
    for (const auto& [slot, base_id] : preferred->pieces)
        if (content_key(base_id) == key) return 1.5;
    return 0.5;
}

const ArmorSetDef* find_set(std::string_view id) {
    auto found = std::ranges::find(armor_sets(), id, &ArmorSetDef::id);
    return found == armor_sets().end() ? nullptr : &*found;
}

}

std::string_view class_weapon_base(std::string_view class_id) {
    const ClassLootProfile* profile = loot_profile(class_id);
    return profile ? content_key(profile->weapon) : matriarch_blade;
}

std::string_view pick_loot_base(Rng& rng, bool elite, std::string_view class_id) {
    const std::vector<std::string_view>& bases = loot_bases(elite);
    const ClassLootProfile* profile = loot_profile(class_id);
    if (!profile) return rng.pick(bases);

    // The class weapon replaces both common weapons.
    const ArmorSetDef* preferred = elite ? find_set(profile->set) : nullptr;
    std::string_view weapon = content_key(profile->weapon);
    std::vector<std::string_view> keys;
    std::vector<double> weights;
    for (std::string_view key : bases) {
        if (key == common_staff || key == matriarch_blade || key == weapon) continue;
        if (std::ranges::find(keys, key) != keys.end()) continue;  // it is in two sets
        keys.push_back(key);
        weights.push_back(elite_weight(key, preferred));
    }
    keys.push_back(weapon);
    weights.push_back(1);
    return keys[static_cast<std::size_t>(weighted_pick(rng, weights))];
}

ItemRecord roll_loot(Rng& rng, const LootRoll& roll) {
    std::string_view rarity = roll.rarity.empty() ? roll_rarity(rng, roll.elite) : roll.rarity;
    std::string_view base =
        roll.unarmed ? class_weapon_base(roll.class_id) : pick_loot_base(rng, roll.elite, roll.class_id);
    GearRoll gear{base, rarity, roll.level, roll.quality};
    if (const ClassLootProfile* profile = loot_profile(roll.class_id)) gear.affinity = profile->affinity;
    return roll_item(rng, gear);
}

ItemRecord roll_signature_item(Rng& rng, std::string_view base_key, int level, double quality) {
    const ItemBase* base = item_base(base_key);
    std::string_view rarity = rarities[legendary_rank];
    if (base && !base->hunt_signature_rarity_weights.empty()) {
        std::vector<double> weights;
        for (const auto& [word, weight] : base->hunt_signature_rarity_weights) weights.push_back(weight);
        auto picked = static_cast<std::size_t>(weighted_pick(rng, weights));
        rarity = base->hunt_signature_rarity_weights[picked].first;
    }
    ItemRecord item = roll_item(rng, {base_key, rarity, level, quality});
    item.hunt_signature = true;
    return item;
}

ItemRecord roll_hunt_equipment(Rng& rng, LootSource source, const LootRoll& roll) {
    if (source == LootSource::matriarch)
        return roll_signature_item(rng, matriarch_blade, roll.level, roll.quality);
    LootRoll loot = roll;
    if (source == LootSource::duo) {
        loot.rarity = rng.chance(0.25) ? "legendary" : "epic";
    } else if (source == LootSource::legendary) {
        double luck = rng.unit();
        loot.rarity = luck < 0.1 ? "legendary" : luck < 0.4 ? "epic" : "rare";
    } else {
        loot.rarity = {};
        loot.quality = 0;
    }
    return roll_loot(rng, loot);
}

}
