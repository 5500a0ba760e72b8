#include "game/items/derived_stats.hpp"
#include "game/content/progression.hpp"
#include "game/items/loot.hpp"
#include "game/items/roll_item.hpp"
#include "game/items/worth.hpp"
#include "tests/game/items/build.hpp"

#include <gtest/gtest.h>

using namespace qf;
using stats::compute;

static ItemRecord gear(std::string_view slot, std::vector<Affix> affixes) {
    ItemRecord item;
    item.base_id = "core.item.plain";
    item.slot = slot;
    item.affixes = std::move(affixes);
    return item;
}

TEST(DerivedStats, every_class_has_its_own_starting_stats) {
    struct Case {
        const char* id;
        double hp, melee, basic, skill, crit, move;
    };
    for (Case c : {Case{"core.class.reaver", 72, 25, 25, 1, 0.05, 1},
                   {"core.class.emberkin", 64.8, 28, 28, 1, 0.05, 1},
                   {"core.class.frostbinder", 82.8, 23, 23, 1, 0.05, 1},
                   {"core.class.mage", 57.6, 25, 22.5, 1.15, 0.05, 1},
                   {"core.class.rogue", 61.2, 25, 20, 1, 0.15, 1.1},
                   {"core.class.archer", 64.8, 25, 22.5, 1, 0.05, 1},
                   {"core.class.unheard_of", 72, 25, 25, 1, 0.05, 1}}) {
        TestBuild build;
        build.id = c.id;
        DerivedStats stats = compute(build);
        EXPECT_NEAR(stats.max_hp, c.hp, 1e-9) << c.id;
        EXPECT_NEAR(stats.melee_damage, c.melee, 1e-9) << c.id;
        EXPECT_NEAR(stats.basic_attack_damage, c.basic, 1e-9) << c.id;
        EXPECT_NEAR(stats.skill_damage_mult, c.skill, 1e-9) << c.id;
        EXPECT_NEAR(stats.crit_chance, c.crit, 1e-9) << c.id;
        EXPECT_NEAR(stats.move_speed_mult, c.move, 1e-9) << c.id;
    }
}

TEST(DerivedStats, attributes_improve_stats) {
    TestBuild build;
    build.points.values.fill(30);
    DerivedStats stats = compute(build);
    EXPECT_NEAR(stats.max_hp, 100.8, 1e-9);
    EXPECT_NEAR(stats.melee_damage, 35, 1e-9);
    EXPECT_NEAR(stats.rend_damage, 56, 1e-9);
    EXPECT_NEAR(stats.dodge_recharge_s, 1.5 / 1.4, 1e-9);
    EXPECT_NEAR(stats.resist_pct, 0.2, 1e-9);
    EXPECT_NEAR(stats.status_resist_pct, 0.4, 1e-9);

    build.points.values.fill(3);
    EXPECT_EQ(compute(build).max_hp, 72);
    build.points[Attribute::willpower] = 200;
    EXPECT_EQ(compute(build).resist_pct, 0.75);
    EXPECT_EQ(compute(build).status_resist_pct, 0.75);
}

TEST(DerivedStats, gear_and_skills_change_different_stats) {
    TestBuild build;
    build.worn[GearSlot::ring] = gear("ring", {{"damage", 10, {}, {}},
                                               {"fire_damage_pct", 20, {}, {}},
                                               {"frost_res", 5, {}, {}},
                                               {"hp_pct", 50, {}, {}}});
    build.worn[GearSlot::ring].upgrade_tier = 5;
    build.worn[GearSlot::ring].enchant = Enchant{"umbral_damage_pct", 10};
    SkillDef node;
    node.id = "node";
    node.ranked = true;
    node.stat_mods = {{SkillStat::skill_damage_pct, 3, {}}, {SkillStat::hp_pct, 5, {}}};
    build.tree = {node};
    build.learned = {"node"};

    DerivedStats stats = compute(build);
    EXPECT_NEAR(stats.melee_damage, 40 * 1.3, 1e-9);
    EXPECT_NEAR(stats.rend_damage, 44, 1e-9) << "an enchant does not grow with the forge";
    EXPECT_NEAR(stats.resist_pct, 0.075, 1e-9);
    EXPECT_NEAR(stats.max_hp, 72 * 1.05, 1e-9) << "gear gives no percent of hit points";
    EXPECT_NEAR(stats.skill_damage_mult, 1.03, 1e-9) << "without ranks a ranked node counts once";
    build.rank = 2;
    EXPECT_NEAR(compute(build).skill_damage_mult, 1.06, 1e-9);
}

TEST(DerivedStats, armour_absorbs_less_at_higher_levels) {
    struct Case {
        int level;
        double armor, reduction;
    };
    for (Case c : {Case{1, 150, 0.5},
                   {1, 1350, 0.9},
                   {1, 9000, 0.9},
                   {1, -50, -0.5},
                   {1, -400, -0.5},
                   {100, 1625.6231, 0.5}}) {
        TestBuild build;
        build.at_level = c.level;
        build.worn[GearSlot::chest] = gear("chest", {{"armor", c.armor, {}, {}}});
        EXPECT_NEAR(compute(build).phys_reduction, c.reduction, 1e-6) << c.level << " " << c.armor;
    }
}

TEST(DerivedStats, basic_attacks_use_intellect_once_the_skill_is_learned) {
    TestBuild build;
    build.id = "core.class.mage";
    build.points[Attribute::might] = 14;
    build.points[Attribute::intellect] = 22;
    SkillDef node;
    node.id = "switch";
    node.basic_attack_attribute = "intellect";
    node.min_level = 5;
    build.tree = {node};
    build.learned = {"switch"};
    DerivedStats early = compute(build);
    EXPECT_EQ(early.basic_attack_offer, &build.tree[0]);
    EXPECT_EQ(early.basic_attack_passive, nullptr);
    build.at_level = 5;
    DerivedStats late = compute(build);
    EXPECT_EQ(late.basic_attack_passive, &build.tree[0]);
    EXPECT_NEAR(late.basic_attack_damage / early.basic_attack_damage, 1.24 / 1.08, 1e-9);
}

TEST(DerivedStats, only_the_strongest_burn_counts) {
    TestBuild build;
    ItemRecord blade = gear("weapon", {});
    blade.base_id = "core.item.emberfang_blade";
    blade.rarity = "legendary";
    build.worn[GearSlot::weapon] = blade;
    SkillDef node;
    node.id = "burn";
    build.learned = {"burn"};
    for (AttackBurn learned : {AttackBurn{3, 9}, {4, 5}, {6, 1}}) {
        node.attack_burn = learned;
        build.tree = {node};
        AttackBurn expected = learned.dps < 4 ? AttackBurn{4, 3} : learned;
        EXPECT_EQ(compute(build).attack_burn, expected) << learned.dps;
    }
}

// A hunter who spreads attributes evenly and wears rare gear of their level grows as fast as creatures do.
TEST(DerivedStats, hunters_grow_as_fast_as_creatures) {
    struct Strength {
        double offence, defence;
    };
    auto average = [](std::string_view class_id, int level) {
        Rng rng(7);
        Strength sum{0, 0};
        const int hunters = 200;
        for (int i = 0; i < hunters; ++i) {
            TestBuild build;
            build.id = class_id;
            build.at_level = level;
            build.points.values.fill(base_attribute + level);
            for (int free = gear_slot_count; free > 0;) {
                ItemRecord item =
                    items::roll_loot(rng, {.level = level, .class_id = class_id, .rarity = "rare"});
                ItemRecord& place = build.worn[*from_word<GearSlot>(item.slot)];
                if (!place.empty()) continue;
                place = std::move(item);
                --free;
            }
            DerivedStats stats = compute(build);
            sum.offence +=
                stats.basic_attack_damage * (1 + stats.crit_chance * (stats.crit_mult - 1)) / hunters;
            sum.defence += stats.max_hp / (1 - stats.phys_reduction) / hunters;
        }
        return sum;
    };
    for (std::string_view class_id : class_ids) {
        Strength start = average(class_id, 1);
        for (int level : {5, 10, 20, 30, 45, 60, 64, 79, 80, 100}) {
            Strength grown = average(class_id, level);
            double curve = progression::curve(level);
            EXPECT_NEAR(grown.offence / start.offence / curve, 1, 0.2) << class_id << " offence at " << level;
            EXPECT_NEAR(grown.defence / start.defence / curve, 1, 0.2) << class_id << " defence at " << level;
        }
    }
}

TEST(DerivedStats, the_summary_mentions_leech_only_if_there_is_some) {
    DerivedStats stats;
    stats.crit_chance = 0.29;
    EXPECT_EQ(stats::summary_lines(stats).size(), 5u);
    EXPECT_NE(stats::summary_lines(stats)[1].find("29%"), std::string::npos);
    stats.leech_pct = 0.02;
    EXPECT_EQ(stats::summary_lines(stats).size(), 6u);
}

TEST(Worth, damage_is_worth_more_than_the_same_share_of_health) {
    TestBuild build;
    build.worn[GearSlot::ring] = gear("ring", {{"damage", 10}, {"hp", 20}});
    EXPECT_TRUE(stats::is_stronger(build, gear("ring", {{"damage", 13.5}, {"hp", 11}})));
    EXPECT_FALSE(stats::is_stronger(build, gear("ring", {{"damage", 6.5}, {"hp", 30}})));
}
