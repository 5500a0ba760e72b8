#include "game/items/named_gear.hpp"

#include "game/content/bestiary_catalog.hpp"
#include "game/content/creatures.hpp"
#include "game/content/dragon_encounters.hpp"
#include "game/items/item_tables.hpp"
#include "game/items/roll_item.hpp"

#include <algorithm>

namespace qf::items {

ItemRecord make_fixed_gear(std::string_view id, std::string_view name_pt, int level) {
    const ItemBase* base = fixed_gear_base(id);
    if (!base) return {};
    ItemRecord item;
    item.base_id = id;
    item.uid = next_uid();
    item.name = base->name.en;
    item.name_pt = name_pt.empty() ? base->name.pt : name_pt;
    item.slot = word_of(base->slot);
    item.rarity = "legendary";
    item.ilvl = std::clamp(level, 1, ilvl_cap);
    for (const StatRange& mod : base->implicit_mods)
        item.affixes.push_back({mod.stat, grown_value(mod.min, *item.ilvl), true, {}});
    for (const std::string& affix : base->affixes) item.affixes.push_back(good_affix(affix, *item.ilvl));
    item.sprite_key = base->weapon_class.empty() ? item.slot : base->weapon_class;
    item.fixed_gear = true;
    item.power = power(item);
    return item;
}

ItemRecord make_rival_gear(std::string_view id, std::string_view name_pt, int level) {
    ItemRecord item = make_fixed_gear(id, name_pt, level);
    if (!item.empty()) item.rival_hunter_reward = true;
    return item;
}

ItemRecord roll_prestige(const EndgameDrop& drop, std::string_view species, int level, int roll) {
    const auto& variant = drop.prestige;
    if (!variant || drop.boss.id != species || level < drop.level) return {};
    if (roll < 0 || roll >= variant->odds_bp) return {};
    ItemRecord item = make_fixed_gear(drop.gear.id, variant->name.pt, level);
    if (item.empty()) return item;
    item.name = variant->name.en;
    item.sprite_key = variant->key;
    item.prestige_variant = variant->key;
    return item;
}

const EndgameDrop* prestige_source(const ItemRecord& item) {
    return endgame_drops::prestige_source(item.prestige_variant.value_or(""), item.base_id);
}

ItemRecord dragon_legendary(const CreatureGear& drop, int level) {
    ItemRecord item = make_fixed_gear(drop.item, drop.name_pt, level);
    if (item.empty()) return item;
    item.sprite_key = content_key(item.base_id);
    item.prestige_visual = item.sprite_key;
    return item;
}

const CreatureEntry* dragon_legendary_source(const ItemRecord& item) {
    if (!item.prestige_visual || *item.prestige_visual != content_key(item.base_id)) return nullptr;
    for (const CreatureEntry* dragon : giant_dragons())
        if (dragon->legendary_drop && dragon->legendary_drop->item == item.base_id) return dragon;
    return nullptr;
}

const CreatureEntry* set_piece_source(std::string_view piece, const SetTrophy& trophy) {
    const auto legends = bestiary_catalog::entries(bestiary_catalog::Kind::legendary);
    const auto legend = std::ranges::find_if(legends, [&](const CreatureEntry& entry) {
        return entry.regional_loot && entry.regional_loot->id == piece;
    });
    if (legend != legends.end()) return &*legend;
    const CreatureEntry* giant = bestiary_catalog::giant_dragon(trophy.species);
    return giant ? giant : creature_entry(trophy.species);
}

ItemRecord dragon_trophy(Rng& rng, std::string_view species, int level,
                         std::span<const ItemRecord* const> owned) {
    auto set = std::ranges::find_if(armor_sets(), [&](const ArmorSetDef& each) {
        return each.trophy && each.trophy->species == species;
    });
    if (set == armor_sets().end() || set->pieces.empty()) return {};

    std::vector<GearSlot> all, missing;
    for (const auto& [slot, base_id] : set->pieces) {
        all.push_back(slot);
        if (std::ranges::none_of(owned, [&](const ItemRecord* item) {
                return item->base_id == base_id && item->slot == word_of(slot);
            }))
            missing.push_back(slot);
    }
    GearSlot slot = rng.pick(missing.empty() ? all : missing);
    auto name_pt = set->trophy->names_pt.find(slot);
    std::string known_name = name_pt == set->trophy->names_pt.end() ? "" : name_pt->second;
    ItemRecord item = make_fixed_gear(set->pieces.at(slot), known_name, level);
    if (!item.empty()) item.sprite_key = content_key(item.base_id);
    return item;
}

ItemRecord make_essence() {
    ItemRecord item;
    item.base_id = essence_def().id;
    item.uid = next_uid();
    item.name = essence_def().name.en;
    item.slot = item_slot::material;
    item.rarity = "rare";
    item.sprite_key = "essence";
    return item;
}

ItemRecord make_rune(std::string_view key) {
    const RuneDef* rune = rune_def(key);
    ItemRecord item;
    item.base_id = "proto.rune." + std::string(key);
    item.uid = next_uid();
    item.name = rune ? rune->name.en : std::string(key);
    item.slot = item_slot::rune;
    item.rarity = "epic";
    item.sprite_key = "rune";
    item.rune_key = key;
    return item;
}

}
