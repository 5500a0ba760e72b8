#pragma once

#include "engine/records/fields.hpp"
#include "game/content/progression.hpp"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace qf {

WORDS(GearSlot, weapon, chest, helm, boots, amulet, ring);
inline constexpr std::size_t gear_slot_count = words<GearSlot>.size();

namespace items {
inline constexpr int forge_max_tier = 5;
}

// The slots of items that can't be worn.
namespace item_slot {
inline constexpr std::string_view material = "material", rune = "rune", potion = "potion";
}

// One value that an item gives: either a fixed one of its base, or one rolled from a tier of an affix.
struct Affix {
    std::string stat = "?";
    double value = 0;
    std::optional<bool> implicit;
    std::optional<int> tier;
    FIELDS(stat, value, implicit, tier)
    bool operator==(const Affix&) const = default;
};

struct Enchant {
    std::string stat = "?";
    double value = 0;
    FIELDS(stat, value)
    bool operator==(const Enchant&) const = default;
};

// Everything that a hunter can own: gear, materials, runes, potions. Its values are rolled once; later, only
// the forge and the enchanter change them. Slot and rarity are texts, since a save may contain words that
// this version doesn't know.
struct ItemRecord {
    std::string base_id;  // empty: no item, such as in a free slot or socket
    std::int64_t uid = -1;
    std::string name;
    std::optional<std::string> name_pt;  // only for named gear; item_names() returns that of all others
    std::string slot;                    // a gear slot, or one of item_slot
    std::string rarity = "common";
    std::vector<Affix> affixes;  // first those of the base, then the rolled ones
    std::optional<int> ilvl;
    int power = 0;
    int upgrade_tier = 0;
    std::optional<Enchant> enchant;
    std::string sprite_key;

    std::optional<int> qty;  // size of a stack, or charges of a potion; empty: 1
    std::optional<int> required_attribute;
    std::optional<int> mitigation_pct;
    std::optional<std::string> rune_key;
    std::optional<bool> hunt_signature, fixed_gear, rival_hunter_reward;
    std::optional<std::string> prestige_variant, prestige_visual;
    std::optional<std::string> recipe;
    std::optional<int> craft_rank;
    std::optional<std::string> dungeon_quest, endgame_contract;
    UnknownKeys unknown;

    bool empty() const { return base_id.empty(); }
    bool operator==(const ItemRecord&) const = default;

    static void fields(auto& field, auto& item) {
        field("base_id", item.base_id);
        if (item.empty()) return;
        field("uid", item.uid, between(-1, 1e15));
        field("name", item.name);
        field("name_pt", item.name_pt);
        field("slot", item.slot);
        field("rarity", item.rarity);
        field("affixes", item.affixes, at_most(32));
        field("ilvl", item.ilvl, between(1, progression::ilvl_cap));
        field("power", item.power);
        field("upgrade_tier", item.upgrade_tier, between(0, items::forge_max_tier));
        field("enchant", item.enchant);
        field("sprite_key", item.sprite_key);
        field("qty", item.qty, at_least(0));
        field("required_attribute", item.required_attribute);
        field("mitigation_pct", item.mitigation_pct, between(0, 100));
        field("rune_key", item.rune_key);
        field("hunt_signature", item.hunt_signature);
        field("fixed_gear", item.fixed_gear);
        field("rival_hunter_reward", item.rival_hunter_reward);
        field("prestige_variant", item.prestige_variant);
        field("prestige_visual", item.prestige_visual);
        field("recipe", item.recipe);
        field("craft_rank", item.craft_rank);
        field("dungeon_quest", item.dungeon_quest);
        field("endgame_contract", item.endgame_contract);
        field.rest(item.unknown);
    }
};

// What a hunter wears: one record for each gear slot, empty if the slot is free.
struct Equipment {
    std::array<ItemRecord, gear_slot_count> worn;

    ItemRecord& operator[](GearSlot slot) { return worn[static_cast<std::size_t>(slot)]; }
    const ItemRecord& operator[](GearSlot slot) const { return worn[static_cast<std::size_t>(slot)]; }
    auto begin() const { return worn.begin(); }
    auto end() const { return worn.end(); }
    Equipment with(const ItemRecord& piece) const;  // with `piece` in its slot
    bool operator==(const Equipment&) const = default;

    static void fields(auto& field, auto& equipment) {
        for (std::size_t slot = 0; slot < gear_slot_count; ++slot)
            field(words<GearSlot>[slot], equipment.worn[slot]);
    }
};

}
