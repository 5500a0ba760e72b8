#pragma once

#include "engine/records/hex_color.hpp"
#include "game/items/item_record.hpp"
#include "game/skills/skill_def.hpp"

#include <map>

// What items are made of, as content describes it. Look-ups return null if nothing matches.
namespace qf {

struct StatRange {
    std::string stat = "?";
    double min = 0, max = 0;
    FIELDS(stat, min, max)
};

using RarityWeights = std::vector<std::pair<std::string, double>>;  // in the order in which they are tried

struct ItemBase {
    std::string id;  // "core.item." and the key of the base
    Bilingual name;  // random finds need one in Portuguese, too; other sources may name them
    GearSlot slot = GearSlot::weapon;
    std::string weapon_class;  // names the icon; named gear of any slot may have one
    std::vector<StatRange> implicit_mods;
    std::vector<std::string> affixes;  // as named gear, it always has good ones of these
    RarityWeights hunt_signature_rarity_weights;
    std::optional<AttackBurn> legendary_attack_burn;  // on basic attacks, from legendary on

    FIELDS(name, slot, weapon_class, implicit_mods, affixes, hunt_signature_rarity_weights,
           legendary_attack_burn)
};

struct AffixTier : StatRange {
    int tier = 1, min_item_level = 1;
    static void fields(auto& field, auto& tier) {
        StatRange::fields(field, tier);
        field("tier", tier.tier);
        field("min_item_level", tier.min_item_level);
    }
};

struct AffixDef {
    Bilingual name;                            // the word that it adds to an item's name
    std::string kind = "prefix";               // "prefix" or "suffix": its position in English
    std::map<GearSlot, double> spawn_weights;  // slots that are missing never get it
    std::vector<AffixTier> tiers;
    bool gives(std::string_view stat) const;
    FIELDS(name, kind, spawn_weights, tiers)
};

struct SetBonus {
    int count = 0;  // the number of worn pieces that it needs
    std::vector<StatMod> stat_mods;
    std::vector<std::pair<std::string, double>> skill_damage_pct;
    FIELDS(count, stat_mods, skill_damage_pct)
};

// The pieces of this set are only dropped by great ones: by the dragon `species`, or by legends.
struct SetTrophy {
    std::string species;
    std::map<GearSlot, std::string> names_pt;
    Bilingual lore;
    FIELDS(species, names_pt, lore)
};

struct SetGlow {  // Around hunters who wear enough of the set
    std::string motif;
    HexColor color;
    FIELDS(motif, color)
};

struct ArmorSetDef {
    std::string id;
    Bilingual name;
    std::map<GearSlot, std::string> pieces;  // base ids
    std::vector<SetBonus> bonuses;
    bool elite_drop = false;
    std::optional<SetTrophy> trophy;
    SetGlow glow;
    FIELDS(id, name, pieces, bonuses, elite_drop, trophy, glow)
};

// What a class finds: its own weapon, more pieces of its set from elites, more affixes that suit it.
struct ClassLootProfile {
    std::string weapon = "core.item.emberfang_blade", set;
    std::vector<std::string> affinity;
    FIELDS(weapon, set, affinity)
};

struct RuneDef {
    std::string key;
    std::vector<std::string> sockets;  // where it has an effect
    Bilingual name, short_name, desc;  // "Rune of Cinders", "Cinders"
    FIELDS(key, sockets, name, short_name, desc)
};

struct EssenceRule {
    std::vector<GearSlot> applicable_slots;
    std::vector<StatRange> stat_mods;  // only the first is used
    FIELDS(applicable_slots, stat_mods)
};

struct EssenceDef {
    std::string id = "core.spirit.abyssal_remnant";
    Bilingual name{"Abyssal Remnant", "Resto do Abismo"};
    EssenceRule enchant;
    FIELDS(id, name, enchant)
};

// --- the files ---

template <class T>
using ByKey = std::map<std::string, T, std::less<>>;

struct ItemTables {  // items.json
    ByKey<ItemBase> bases;
    ByKey<AffixDef> affixes;
    FIELDS(bases, affixes)
};

struct ArmorSetTable {  // armor_sets.json
    std::vector<ArmorSetDef> sets;
    FIELDS(sets)
};

struct ClassLootTable {  // hunt_class_loot.json
    ByKey<ClassLootProfile> classes;
    FIELDS(classes)
};

struct RuneTable {  // runes.json
    std::vector<RuneDef> runes;
    FIELDS(runes)
};

namespace items {

// The part of a content id after its second dot: "emberfang_blade" for "core.item.emberfang_blade".
std::string_view content_key(std::string_view id);

const ByKey<ItemBase>& item_bases();
const ItemBase* item_base(std::string_view key);
const ItemBase* fixed_gear_base(std::string_view id);  // only finds complete ids

// Random rolls depend on this order.
inline constexpr std::array<std::string_view, 5> affix_ids{"of_embers", "stalwart", "brutal", "vigorous",
                                                           "of_keenness"};
const AffixDef* affix_def(std::string_view key);
const std::vector<ArmorSetDef>& armor_sets();
const ClassLootProfile* loot_profile(std::string_view class_id);
const std::vector<RuneDef>& rune_defs();
const RuneDef* rune_def(std::string_view key);
const EssenceDef& essence_def();

}

}
