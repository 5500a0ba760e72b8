#pragma once

#include "game/items/item_record.hpp"
#include "game/skills/skill_def.hpp"

#include <map>

// What items are made of, as content describes it. Look-ups answer null where nothing is known.
namespace qf {

struct StatRange {
    std::string stat = "?";
    double min = 0, max = 0;
    static void fields(auto& field, auto& range) {
        field("stat", range.stat);
        field("min", range.min);
        field("max", range.max);
    }
};

using RarityWeights = std::vector<std::pair<std::string, double>>;  // in the order in which they are tried

struct ItemBase {
    std::string id;  // "core.item." and the key of the base
    std::string name;
    GearSlot slot = GearSlot::weapon;
    std::string weapon_class;  // names the icon; named gear of any slot may have one
    std::vector<StatRange> implicit_mods;
    RarityWeights hunt_signature_rarity_weights;
    std::optional<AttackBurn> legendary_attack_burn;  // basic attacks burn, from legendary on

    static void fields(auto& field, auto& base) {
        field("name", base.name);
        field("slot", base.slot);
        field("weapon_class", base.weapon_class);
        field("implicit_mods", base.implicit_mods);
        field("hunt_signature_rarity_weights", base.hunt_signature_rarity_weights);
        field("legendary_attack_burn", base.legendary_attack_burn);
    }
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
    std::string name, kind = "prefix";         // "prefix" or "suffix": where the name stands
    std::map<GearSlot, double> spawn_weights;  // a slot that is absent never has it
    std::vector<AffixTier> tiers;
    static void fields(auto& field, auto& affix) {
        field("name", affix.name);
        field("kind", affix.kind);
        field("spawn_weights", affix.spawn_weights);
        field("tiers", affix.tiers);
    }
};

struct SetBonus {
    int count = 0;  // worn pieces that it needs
    std::vector<StatMod> stat_mods;
    std::vector<std::pair<std::string, double>> skill_damage_pct;
    static void fields(auto& field, auto& bonus) {
        field("count", bonus.count);
        field("stat_mods", bonus.stat_mods);
        field("skill_damage_pct", bonus.skill_damage_pct);
    }
};

// Pieces of this set are only ever taken from one kind of dragon.
struct SetTrophy {
    std::string species;
    std::map<GearSlot, std::string> names_pt;
    Bilingual lore;
    static void fields(auto& field, auto& trophy) {
        field("species", trophy.species);
        field("names_pt", trophy.names_pt);
        field("lore", trophy.lore);
    }
};

struct ArmorSetDef {
    std::string id;
    Bilingual name;
    std::map<GearSlot, std::string> pieces;  // base ids
    std::vector<SetBonus> bonuses;
    bool elite_drop = false;
    std::optional<SetTrophy> trophy;
    static void fields(auto& field, auto& set) {
        field("id", set.id);
        field("name", set.name);
        field("pieces", set.pieces);
        field("bonuses", set.bonuses);
        field("elite_drop", set.elite_drop);
        field("trophy", set.trophy);
    }
};

// What a class finds: its own weapon, more pieces of its set from elites, more affixes of its kind.
struct ClassLootProfile {
    std::string weapon = "core.item.emberfang_blade", set;
    std::vector<std::string> affinity;
    static void fields(auto& field, auto& profile) {
        field("weapon", profile.weapon);
        field("set", profile.set);
        field("affinity", profile.affinity);
    }
};

struct RuneDef {
    std::string key;
    Bilingual name, desc;
    static void fields(auto& field, auto& rune) {
        field("key", rune.key);
        field("name", rune.name);
        field("desc", rune.desc);
    }
};

struct EssenceRule {
    std::vector<GearSlot> applicable_slots;
    std::vector<StatRange> stat_mods;  // only the first is used
    static void fields(auto& field, auto& rule) {
        field("applicable_slots", rule.applicable_slots);
        field("stat_mods", rule.stat_mods);
    }
};

struct EssenceDef {
    std::string id = "core.spirit.abyssal_remnant", name = "Abyssal Remnant";
    EssenceRule enchant;
    static void fields(auto& field, auto& essence) {
        field("id", essence.id);
        field("name", essence.name);
        field("enchant", essence.enchant);
    }
};

// --- the files that hold them ---

template <class T>
using ByKey = std::map<std::string, T, std::less<>>;

struct ItemTables {  // items.json
    ByKey<ItemBase> bases;
    ByKey<AffixDef> affixes;
    static void fields(auto& field, auto& tables) {
        field("bases", tables.bases);
        field("affixes", tables.affixes);
    }
};

struct ArmorSetTable {  // armor_sets.json
    std::vector<ArmorSetDef> sets;
    static void fields(auto& field, auto& table) { field("sets", table.sets); }
};

struct ClassLootTable {  // hunt_class_loot.json
    ByKey<ClassLootProfile> classes;
    static void fields(auto& field, auto& table) { field("classes", table.classes); }
};

struct RuneTable {  // runes.json
    std::vector<RuneDef> runes;
    static void fields(auto& field, auto& table) { field("runes", table.runes); }
};

namespace ProtoItems {

// The part of a content id after its second dot: "emberfang_blade" of "core.item.emberfang_blade".
std::string_view content_key(std::string_view id);

const ByKey<ItemBase>& item_bases();
const ItemBase* item_base(std::string_view key);
const ItemBase* fixed_gear_base(std::string_view id);  // only the whole id finds it

// In the order in which chance goes through them.
inline constexpr std::array<std::string_view, 5> affix_ids{"of_embers", "stalwart", "brutal", "vigorous",
                                                           "of_keenness"};
const AffixDef* affix_def(std::string_view key);
const std::vector<ArmorSetDef>& armor_sets();  // in the order in which everything visits them
const ClassLootProfile* loot_profile(std::string_view class_id);
const std::vector<RuneDef>& rune_defs();
const RuneDef* rune_def(std::string_view key);
const EssenceDef& essence_def();

}

}
