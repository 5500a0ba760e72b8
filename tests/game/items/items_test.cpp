#include "engine/records/binary.hpp"
#include "engine/records/json.hpp"
#include "game/items/forge.hpp"
#include "game/items/rarity.hpp"
#include "game/items/roll_item.hpp"

#include <gtest/gtest.h>

#include <set>

using namespace qf;
using namespace qf::items;

static std::set<int> tiers(const ItemRecord& item) {
    std::set<int> found;
    for (const Affix& affix : item.affixes)
        if (affix.tier) found.insert(*affix.tier);
    return found;
}

static std::size_t rolled(const ItemRecord& item) {
    auto was_rolled = [](const Affix& affix) { return affix.tier.has_value(); };
    return static_cast<std::size_t>(std::ranges::count_if(item.affixes, was_rolled));
}

TEST(ItemRecord, survives_saving_and_loading) {
    std::string saved = R"({"base_id": "core.item.ironmaw_sword", "uid": 7, "slot": "weapon", "rarity": "odd",
        "affixes": [{"stat": "damage", "value": 12, "implicit": true}], "ilvl": 400, "upgrade_tier": 9,
        "enchant": null, "from_the_future": {"a":[1]}})";
    auto item = from_json<ItemRecord>(saved);
    EXPECT_EQ(item.ilvl, 100);
    EXPECT_EQ(item.upgrade_tier, 5);
    EXPECT_EQ(item.rarity, "odd");
    EXPECT_EQ(item.unknown.at("from_the_future"), R"({"a":[1]})");
    EXPECT_EQ(from_json<ItemRecord>(to_json(item)), item);

    Rng rng(1);
    Equipment equipment;
    equipment[GearSlot::weapon] =
        roll_item(rng, {.base_key = "emberfang_blade", .rarity = "epic", .level = 30});
    EXPECT_EQ(from_json<Equipment>(to_json(equipment)), equipment);
    EXPECT_EQ(from_binary<Equipment>(to_binary(equipment)), equipment);
    EXPECT_TRUE(from_json<Equipment>(to_json(equipment))[GearSlot::ring].empty());
}

TEST(ItemIds, only_increase) {
    std::int64_t first = next_uid();
    bump_uid(first + 50);
    bump_uid(first + 10);
    EXPECT_EQ(next_uid(), first + 51);
    Rng rng(1);
    EXPECT_EQ(roll_item(rng, {.base_key = "ironmaw_sword", .rarity = "common", .uid = 0}).uid, 0);
    EXPECT_EQ(next_uid(), first + 52);
}

TEST(RollItem, levels_choose_the_tier) {
    Rng rng(3);
    struct Case {
        int level, ilvl, tier;
    };
    for (Case c : {Case{60, 60, 5},
                   {64, 64, 5},
                   {65, 65, 6},
                   {79, 79, 6},
                   {80, 80, 7},
                   {94, 94, 7},
                   {95, 95, 8},
                   {105, 100, 8}}) {
        ItemRecord item = roll_item(
            rng, {.base_key = "emberglass_staff", .rarity = "legendary", .level = c.level, .quality = 1});
        EXPECT_EQ(item.ilvl, c.ilvl);
        EXPECT_EQ(tiers(item), std::set{c.tier}) << c.level;
    }
    EXPECT_EQ(roll_item(rng, {.base_key = "emberglass_staff", .rarity = "common", .level = 0}).ilvl, 1);
}

TEST(RollItem, rarity_determines_the_number_of_different_affixes) {
    Rng rng(5);
    const std::array<std::size_t, 8> counts{0, 1, 2, 3, 4, 4, 4, 4};
    for (int i = 0; i < 200; ++i) {
        std::size_t rank = static_cast<std::size_t>(i) % rarities.size();
        ItemRecord item =
            roll_item(rng, {.base_key = "palecrown_signet", .rarity = rarities[rank], .level = 40});
        EXPECT_EQ(rolled(item), counts[rank]);
        std::set<std::string> stats;
        for (const Affix& affix : item.affixes)
            if (affix.tier) stats.insert(affix.stat);
        EXPECT_EQ(stats.size(), counts[rank]);
    }
    ItemRecord odd = roll_item(rng, {.base_key = "no_such_thing", .rarity = "shiny", .level = 40});
    EXPECT_EQ(odd.base_id, "core.item.no_such_thing");
    EXPECT_EQ(odd.slot, "weapon");
    EXPECT_EQ(odd.rarity, "shiny");
    EXPECT_TRUE(odd.affixes.empty());
}

TEST(RollItem, values_grow_with_the_item_level) {
    struct Case {
        double value;
        int level, since;
        double grown;
    };
    for (Case c : {Case{20, 1, 1, 20},
                   {20, 60, 1, 28},
                   {20, 100, 1, 37},
                   {5, 10, 1, 6},
                   {5, 21, 1, 7},
                   {5, 80, 1, 8},
                   {5, 100, 1, 9},
                   {100, 60, 50, 120},
                   {100, 100, 50, 158},
                   {100, 65, 65, 100},
                   {100, 100, 95, 104},
                   {0.2, 1, 1, 1},
                   {2.5, 1, 1, 3}})
        EXPECT_EQ(grown_value(c.value, c.level, c.since), c.grown) << c.value << " at " << c.level;
}

TEST(Rarity, follows_its_weights) {
    Rng rng(11);
    std::array<int, 8> normal{}, elite{};
    const int draws = 20000;
    for (int i = 0; i < draws; ++i) {
        ++normal[static_cast<std::size_t>(rarity_rank(roll_rarity(rng, false)))];
        ++elite[static_cast<std::size_t>(rarity_rank(roll_rarity(rng, true)))];
    }
    EXPECT_NEAR(normal[0], 0.55 * draws, 0.02 * draws);
    EXPECT_NEAR(elite[3], 0.2 * draws, 0.02 * draws);
    EXPECT_EQ(elite[0], 0);
    EXPECT_EQ(normal[5] + elite[5], 0);
    EXPECT_EQ(weighted_pick(rng, {}), -1);
    EXPECT_EQ(rarity_color("legendary"), Color(0xff9a3c));
    EXPECT_EQ(rarity_color("shiny"), Color());
}

TEST(Forge, prices_depend_on_rarity_and_tier) {
    struct Case {
        const char *slot, *rarity;
        int tier, price;
    };
    for (Case c : {Case{"weapon", "epic", 1, 112},
                   {"ring", "legendary", 4, 540},
                   {"helm", "common", 3, 12},
                   {"helm", "divine", 0, 300},
                   {"helm", "shiny", 0, 5},
                   {"material", "rare", 0, 15},
                   {"rune", "epic", 0, 60}}) {
        ItemRecord item;
        item.slot = c.slot;
        item.rarity = c.rarity;
        item.upgrade_tier = c.tier;
        EXPECT_EQ(sell_price(item), c.price) << c.slot << " " << c.rarity;
    }
}

TEST(Forge, raises_an_item_to_the_fifth_tier) {
    Rng rng(2);
    ItemRecord item;
    item.affixes = {{"damage", 10, true, {}}};
    item.enchant = Enchant{"umbral_damage_pct", 9};
    item.power = power(item);
    EXPECT_EQ(item.power, 19);
    std::array<int, 6> failures{};
    for (int attempt = 0; attempt < 2000; ++attempt) {
        int tier = item.upgrade_tier;
        EXPECT_EQ(upgrade_cost(item), 50 << tier);
        if (!try_upgrade(rng, item)) ++failures[static_cast<std::size_t>(tier)];
        if (item.upgrade_tier == 5) {
            EXPECT_EQ(item.power, 9 + 15 + 30);
            EXPECT_EQ(stat_totals(item)["damage"], 15);
            EXPECT_EQ(stat_totals(item)["umbral_damage_pct"], 9);
            EXPECT_FALSE(try_upgrade(rng, item));
            item.upgrade_tier = 3;
        }
    }
    EXPECT_EQ(failures[2], 0);
    EXPECT_NEAR(failures[3] / (failures[3] + 667.0), 0.25, 0.12);
    EXPECT_GT(failures[4], failures[3]);
}

TEST(Forge, essence_enchants_only_weapons_and_amulets) {
    Rng rng(4);
    std::set<double> values;
    for (int i = 0; i < 300; ++i) values.insert(roll_enchant(rng).value);
    EXPECT_EQ(values, (std::set<double>{4, 5, 6, 7, 8, 9, 10}));
    for (auto [slot, can] : {std::pair("weapon", true), {"amulet", true}, {"ring", false}, {"rune", false}}) {
        ItemRecord item;
        item.slot = slot;
        EXPECT_EQ(can_enchant(item), can) << slot;
    }
}
