#include "game/career/smithing.hpp"

#include "game/career/hunter_state.hpp"
#include "game/items/forge.hpp"
#include "game/items/item_tables.hpp"
#include "game/items/named_gear.hpp"
#include "game/items/roll_item.hpp"

#include <gtest/gtest.h>

namespace qf {
namespace {

struct SmithingTest : testing::Test {
    Rng rng{3};
    HunterState hunter;
    ItemRecord blade = items::roll_item(rng, {.base_key = "emberfang_blade", .rarity = "rare"});

    SmithingTest() {
        hunter.gold = 50;
        hunter.items.equipment[GearSlot::weapon] = blade;
    }
    ItemRecord& worn() { return hunter.items.equipment[GearSlot::weapon]; }
};

TEST_F(SmithingTest, a_piece_that_changed_since_is_not_forged) {
    EXPECT_TRUE(smithing::can_upgrade(hunter, blade));
    hunter.gold = 49;
    EXPECT_FALSE(smithing::can_upgrade(hunter, blade));
    hunter.gold = 1'000'000;
    worn().upgrade_tier = 1;
    EXPECT_FALSE(smithing::can_upgrade(hunter, blade)) << "it has changed since";
    worn().upgrade_tier = items::forge_max_tier;
    EXPECT_FALSE(smithing::can_upgrade(hunter, worn()));
    worn() = {};
    EXPECT_FALSE(smithing::can_upgrade(hunter, blade)) << "it is gone";
}

TEST_F(SmithingTest, an_enchantment_costs_one_essence_and_replaces_the_last) {
    EXPECT_FALSE(smithing::enchant(hunter, worn(), rng));
    ItemRecord essences = items::make_essence();
    essences.qty = 2;
    hunter.items.inventory = {essences};
    EXPECT_TRUE(smithing::enchant(hunter, blade, rng));
    EXPECT_EQ(smithing::essence_count(hunter), 1);
    EXPECT_GT(worn().power, blade.power);
    EXPECT_FALSE(smithing::enchant(hunter, blade, rng)) << "it has changed since";
    EXPECT_TRUE(smithing::enchant(hunter, ItemRecord(worn()), rng));
    EXPECT_TRUE(hunter.items.inventory.empty());
}

TEST_F(SmithingTest, the_displayed_chance_matches_the_roll) {
    const StatRange range = items::enchant_range();
    for (double held : {range.min, range.min + 2, range.max}) {
        int better = 0;
        constexpr int rolls = 20'000;
        for (int i = 0; i < rolls; ++i) better += items::roll_enchant(rng).value > held;
        EXPECT_NEAR(double(better) / rolls, items::better_enchant_chance(held), 0.02) << held;
    }
}

}
}
