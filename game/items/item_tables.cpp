#include "game/items/item_tables.hpp"

#include "game/content/load.hpp"

#include <algorithm>

namespace qf {

bool AffixDef::gives(std::string_view stat) const {
    return std::ranges::find(tiers, stat, &AffixTier::stat) != tiers.end();
}

}

namespace qf::items {

namespace {

constexpr std::string_view item_prefix = "core.item.";

const ItemTables& item_tables() {
    static const ItemTables tables = [] {
        auto loaded = load_content<ItemTables>("items");
        for (auto& [key, base] : loaded.bases) {
            base.id = std::string(item_prefix) + key;
            if (base.name.en.empty()) base.name.en = key;
        }
        return loaded;
    }();
    return tables;
}

template <class T>
const T* find(const ByKey<T>& table, std::string_view key) {
    auto found = table.find(key);
    return found == table.end() ? nullptr : &found->second;
}

}

std::string_view content_key(std::string_view id) {
    for (int part = 0; part < 2; ++part) {
        std::size_t dot = id.find('.');
        if (dot == std::string_view::npos) return {};
        id.remove_prefix(dot + 1);
    }
    return id.substr(0, id.find('.'));
}

const ByKey<ItemBase>& item_bases() { return item_tables().bases; }
const ItemBase* item_base(std::string_view key) { return find(item_tables().bases, key); }

const ItemBase* fixed_gear_base(std::string_view id) {
    return id.starts_with(item_prefix) ? item_base(id.substr(item_prefix.size())) : nullptr;
}

const AffixDef* affix_def(std::string_view key) { return find(item_tables().affixes, key); }

const std::vector<ArmorSetDef>& armor_sets() {
    static const ArmorSetTable table = load_content<ArmorSetTable>("armor_sets");
    return table.sets;
}

const ClassLootProfile* loot_profile(std::string_view class_id) {
    static const ClassLootTable table = load_content<ClassLootTable>("hunt_class_loot");
    return find(table.classes, class_id);
}

const std::vector<RuneDef>& rune_defs() {
    static const RuneTable table = load_content<RuneTable>("runes");
    return table.runes;
}

const RuneDef* rune_def(std::string_view key) {
    for (const RuneDef& rune : rune_defs())
        if (rune.key == key) return &rune;
    return nullptr;
}

const EssenceDef& essence_def() {
    static const EssenceDef essence = load_content<EssenceDef>("abyssal_remnant");
    return essence;
}

}
