#include "game/items/item_tables.hpp"

#include "game/content/load.hpp"

namespace qf::ProtoItems {

namespace {

constexpr std::string_view item_prefix = "core.item.";

template <class T>
using ByKey = std::map<std::string, T, std::less<>>;

struct ItemTables {
    ByKey<ItemBase> bases;
    ByKey<AffixDef> affixes;
    static void fields(auto& field, auto& tables) {
        field("bases", tables.bases);
        field("affixes", tables.affixes);
    }
};

const ItemTables& item_tables() {
    static const ItemTables tables = [] {
        auto loaded = load_content<ItemTables>("items");
        for (auto& [key, base] : loaded.bases) {
            base.id = std::string(item_prefix) + key;
            if (base.name.empty()) base.name = key;
        }
        return loaded;
    }();
    return tables;
}

struct ArmorSets {
    std::vector<ArmorSetDef> sets;
    static void fields(auto& field, auto& tables) { field("sets", tables.sets); }
};

struct ClassLoot {
    ByKey<ClassLootProfile> classes;
    static void fields(auto& field, auto& tables) { field("classes", tables.classes); }
};

struct Runes {
    std::vector<RuneDef> runes;
    static void fields(auto& field, auto& tables) { field("runes", tables.runes); }
};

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

const std::map<std::string, ItemBase, std::less<>>& item_bases() { return item_tables().bases; }
const ItemBase* item_base(std::string_view key) { return find(item_tables().bases, key); }

const ItemBase* fixed_gear_base(std::string_view id) {
    return id.starts_with(item_prefix) ? item_base(id.substr(item_prefix.size())) : nullptr;
}

const AffixDef* affix_def(std::string_view key) { return find(item_tables().affixes, key); }

const std::vector<ArmorSetDef>& armor_sets() {
    static const ArmorSets tables = load_content<ArmorSets>("armor_sets");
    return tables.sets;
}

const ClassLootProfile* loot_profile(std::string_view class_id) {
    static const ClassLoot tables = load_content<ClassLoot>("hunt_class_loot");
    return find(tables.classes, class_id);
}

const std::vector<RuneDef>& rune_defs() {
    static const Runes tables = load_content<Runes>("runes");
    return tables.runes;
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
