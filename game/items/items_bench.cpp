#include "engine/bench/bench.hpp"
#include "game/builds/proto_build.hpp"
#include "game/content/check_reading.hpp"
#include "game/content/dragon_encounters.hpp"
#include "game/items/derived_stats.hpp"
#include "game/items/item_texts.hpp"
#include "game/items/loot.hpp"
#include "game/items/named_gear.hpp"
#include "game/items/rarity.hpp"
#include "game/items/roll_item.hpp"
#include "game/skills/class_tree.hpp"

#include <fmt/format.h>

// What a class finds, faults in what items are made of, and how long the derived stats take.
namespace qf {

namespace {

// --- workbench loot ---

void print_shares(std::string_view title, const std::map<std::string, int>& counts, int drops) {
    std::vector<std::pair<int, std::string>> sorted;
    for (const auto& [what, count] : counts) sorted.emplace_back(count, what);
    std::ranges::sort(sorted, std::greater());
    fmt::print("  {}:", title);
    for (const auto& [count, what] : sorted) fmt::print("  {} {:.1f}%", what, 100.0 * count / drops);
    fmt::print("\n");
}

void print_item(const ItemRecord& item) {
    const std::string kind =
        fmt::format("{} · {}", ProtoLang::term("slot", item.slot), ProtoLang::term("rarity", item.rarity));
    fmt::print("\n  {} ({}, ilvl {}, {} g)\n", ProtoItems::item_name(item),
               ProtoLang::t("cp_pw", kind, item.power), *item.ilvl, ProtoItems::sell_price(item));
    for (const std::string& line : ProtoItems::describe(item)) fmt::print("    {}\n", line);
}

int show_loot(const bench::Arguments& arguments) {
    std::string class_id = "core.class." + arguments.word(0, "reaver");
    int level = std::atoi(arguments.word(1, "1").c_str());
    if (!ProtoItems::loot_profile(class_id) || level < 1 || level > ProtoItems::ilvl_cap) {
        fmt::print(stderr,
                   "loot CLASS LEVEL: reaver, emberkin, frostbinder, mage, rogue or archer; 1 to 100\n");
        return 2;
    }
    ProtoLang::set_lang(arguments.option("lang", "en"));
    Rng rng(arguments.seed());
    const int drops = 20000;
    for (bool elite : {false, true}) {
        std::map<std::string, int> rarities, bases;
        for (int i = 0; i < drops; ++i) {
            ItemRecord item =
                ProtoItems::roll_loot(rng, {.elite = elite, .level = level, .class_id = class_id});
            ++rarities[item.rarity];
            ++bases[std::string(ProtoItems::content_key(item.base_id))];
        }
        fmt::print("{} of {}\n", elite ? "elites" : "packs", drops);
        print_shares("rarity", rarities, drops);
        print_shares("base", bases, drops);
    }
    ProtoItems::GearRoll weapon{ProtoItems::class_weapon_base(class_id), "rare", level};
    weapon.affinity = ProtoItems::loot_profile(class_id)->affinity;
    for (int i = 0; i < 2; ++i) print_item(ProtoItems::roll_item(rng, weapon));
    print_item(ProtoItems::roll_loot(
        rng, {.elite = true, .level = level, .class_id = class_id, .rarity = "legendary", .quality = 0.5}));
    return 0;
}

const bench::Command loot{"loot", "CLASS LEVEL [--lang pt]  shares by rarity and base, and three items",
                          show_loot};

// --- workbench content ---

using bench::Report;

bool has_text(const std::string& key) { return ProtoLang::t(key) != key; }

void check_stat(const Report& report, std::string_view key, const StatRange& range) {
    if (!has_text("affix_" + range.stat)) report("items", key, "no text names the stat " + range.stat);
    if (range.min <= 0 || range.max < range.min)
        report("items", key, "a range of " + range.stat + " is empty");
}

void check_bases(const Report& report) {
    for (const auto& [key, base] : ProtoItems::item_bases()) {
        if (base.name == key) report("items", key, "has no name");
        if (base.implicit_mods.empty()) report("items", key, "gives nothing of its own");
        for (const StatRange& mod : base.implicit_mods) check_stat(report, key, mod);
        for (const auto& [rarity, weight] : base.hunt_signature_rarity_weights)
            if (ProtoItems::rarities[static_cast<std::size_t>(ProtoItems::rarity_rank(rarity))] != rarity)
                report("items", key, "no rarity is called " + rarity);
    }
}

void check_affixes(const Report& report) {
    for (std::string_view key : ProtoItems::affix_ids) {
        const AffixDef* affix = ProtoItems::affix_def(key);
        if (!affix || affix->tiers.empty()) {
            report("items", key, "no such affix");
            continue;
        }
        if (affix->name.empty()) report("items", key, "has no name");
        for (const AffixTier& tier : affix->tiers) check_stat(report, key, tier);
    }
}

void check_sets(const Report& report) {
    for (const ArmorSetDef& set : ProtoItems::armor_sets()) {
        check_bilingual(report, "armor_sets", set.id, set.name);
        for (const auto& [slot, id] : set.pieces) {
            const ItemBase* base = ProtoItems::fixed_gear_base(id);
            if (!base || base->slot != slot) report("armor_sets", set.id, id + " is no piece for that slot");
            if (set.trophy && !set.trophy->names_pt.contains(slot))
                report("armor_sets", set.id, id + " lacks a name");
        }
        for (const SetBonus& bonus : set.bonuses)
            for (const auto& [skill, percent] : bonus.skill_damage_pct)
                if (!find_skill(skill)) report("armor_sets", set.id, "no skill is called " + skill);
        if (set.trophy) check_bilingual(report, "armor_sets", set.id, set.trophy->lore);
    }
    for (std::string_view stat : words<SkillStat>)
        if (!has_text("armor_set_" + std::string(stat)))
            report("items", stat, "no text tells it as a set bonus");
}

void check_class_loot(const Report& report) {
    for (std::string_view id : class_ids) {
        const ClassLootProfile* profile = ProtoItems::loot_profile(id);
        if (!profile) {
            report("hunt_class_loot", id, "finds nothing of its own");
            continue;
        }
        if (!ProtoItems::fixed_gear_base(profile->weapon))
            report("hunt_class_loot", id, "no weapon " + profile->weapon);
        if (std::ranges::find(ProtoItems::armor_sets(), profile->set, &ArmorSetDef::id) ==
            ProtoItems::armor_sets().end())
            report("hunt_class_loot", id, "no set " + profile->set);
    }
}

void check_runes(const Report& report) {
    for (const RuneDef& rune : ProtoItems::rune_defs()) {
        check_bilingual(report, "runes", rune.key, rune.name);
        check_bilingual(report, "runes", rune.key, rune.desc);
    }
}

void check_contracts(const Report& report) {
    for (const EndgameDrop& drop : EndgameDrops::all()) {
        for (const Bilingual* text : {&drop.name, &drop.brief, &drop.boss.name, &drop.escort.name,
                                      &drop.gear.name, &drop.cosmetic.name})
            check_bilingual(report, "hunt_endgame_drops", drop.id, *text);
        const ItemBase* base = ProtoItems::fixed_gear_base(drop.gear.id);
        if (!base || base->name != drop.gear.name.en)
            report("hunt_endgame_drops", drop.id, "its gear has another name");
        if (!drop.boss.art_source || !drop.escort.art_source)
            report("hunt_endgame_drops", drop.id, "lacks a look");
        if (drop.prestige) check_bilingual(report, "hunt_endgame_drops", drop.id, drop.prestige->effect);
    }
}

void check_dragons(const Report& report) {
    for (const auto* encounters : {&dragon_encounters().giants, &dragon_encounters().giant_alternates})
        for (const auto& [biome, dragon] : *encounters) {
            check_bilingual(report, "hunt_dragon_encounters", dragon.id, dragon.name);
            if (dragon.giant_attack.empty())
                report("hunt_dragon_encounters", dragon.id, "has no giant_attack");
            if (dragon.legendary_drop && !ProtoItems::fixed_gear_base(dragon.legendary_drop->item))
                report("hunt_dragon_encounters", dragon.id, "no item " + dragon.legendary_drop->item);
        }
}

const bench::Check items{"items", [](const Report& report) {
                             check_reading<ItemTables>(report, "items");
                             check_reading<ArmorSetTable>(report, "armor_sets");
                             check_reading<ClassLootTable>(report, "hunt_class_loot");
                             check_reading<RuneTable>(report, "runes");
                             check_reading<EssenceDef>(report, "abyssal_remnant");
                             check_reading<EndgameDropTable>(report, "hunt_endgame_drops");
                             check_reading<DragonEncounters>(report, "hunt_dragon_encounters");
                             check_bases(report);
                             check_affixes(report);
                             check_sets(report);
                             check_class_loot(report);
                             check_runes(report);
                             check_contracts(report);
                             check_dragons(report);
                         }};

// --- workbench bench ---

ProtoBuild full_build() {
    ProtoBuild build;
    ProtoBuild::Values& values = build.change();
    Rng rng(1);
    for (std::string_view key : {"ironmaw_sword", "emberplate_coat", "cinderwatch_helm", "slagstride_boots",
                                 "duskwarden_amulet", "palecrown_signet"}) {
        ItemRecord item = ProtoItems::roll_item(rng, {.base_key = key, .rarity = "legendary", .level = 100});
        values.equipment[*from_word<GearSlot>(item.slot)] = item;
    }
    for (const SkillDef& node : build.class_tree()) values.learned_nodes.push_back(node.id);
    return build;
}

const bench::Measure derived_stats{"derived_stats", "µs", 20, [] {
                                       const ProtoBuild build = full_build();
                                       const int times = 1000;
                                       double sum = 0;
                                       double spent = bench::milliseconds([&] {
                                           for (int i = 0; i < times; ++i)
                                               sum += ProtoStats::compute(build).max_hp;
                                       });
                                       return sum > 0 ? spent * 1000 / times : 0;
                                   }};

}

}
