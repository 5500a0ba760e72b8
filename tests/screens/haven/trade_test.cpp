#include "game/items/forge.hpp"
#include "game/items/item_texts.hpp"
#include "game/items/named_gear.hpp"
#include "game/items/roll_item.hpp"
#include "game/session/deeds/belongings.hpp"
#include "tests/screens/haven/in_haven.hpp"

#include <fmt/format.h>

using namespace qf;

namespace {

struct TradeTest : InHaven {
    Rng rng{4};

    std::int64_t find_blade(std::string_view rarity) {
        const ItemRecord blade =
            items::roll_item(rng, {.base_key = "core.item.emberfang_blade", .rarity = rarity});
        deeds::add_item(session, blade);
        return blade.uid;
    }
    std::string news() const {
        return std::string(shown("MarketNews") ? shown("MarketNews")->shown_text() : "");
    }
    std::int64_t gold() const { return hunter().gold; }
};

}

TEST_F(TradeTest, items_are_sold_at_the_displayed_price_or_not_at_all) {
    find_blade("common");
    const std::int64_t before = gold();
    click("Quartermaster");
    find_blade("common");  // the page still shows a single one
    click("VendorBulk_common");
    EXPECT_EQ(gold(), before);
    EXPECT_EQ(news(), lang::t("bulk_sale_changed"));
    click("VendorBulk_common");
    EXPECT_EQ(gold(), before + 10);
    EXPECT_FALSE(shown("VendorBulk_common"));

    const ItemRecord essence = items::make_essence();
    const std::string sale = fmt::format("VendorSell_{}", essence.uid);
    deeds::add_item(session, essence);
    click("CloseService");
    click("Quartermaster");
    deeds::add_item(session, items::make_essence());  // added to the same stack
    click(sale);
    EXPECT_EQ(gold(), before + 10);
    click(sale);
    EXPECT_EQ(gold(), before + 10 + 30);
}

TEST_F(TradeTest, the_enchanter_says_what_happens_to_an_older_enchantment) {
    const StatRange range = items::enchant_range();
    const std::int64_t blade = find_blade("rare");
    struct Case {
        Enchant held;
        std::string told;
    };
    for (const auto& [held, told] :
         {Case{{"skill_damage_pct", 6}, lang::t("hv_ench_lost", 6.0, items::stat_unit("skill_damage_pct"))},
          Case{{range.stat, range.min}, lang::t("hv_ench_better", 86)},
          Case{{range.stat, range.max}, std::string(lang::t("hv_ench_best"))}}) {
        belongings::find_item(session.change(), blade)->enchant = held;
        click("Enchanter");
        click(fmt::format("CraftGear_{}", blade));
        EXPECT_TRUE(shows(told)) << told;
        click("CloseService");
    }
}

TEST_F(TradeTest, the_displayed_one_of_two_equal_pieces_is_sold) {
    const std::int64_t first = find_blade("rare"), second = find_blade("rare");
    click("Quartermaster");
    click(fmt::format("VendorInspect_{}", second));
    EXPECT_EQ(session.hunter().items.inventory.size(), 2u) << "looking at it doesn't sell it";
    click(fmt::format("VendorSell_{}", second));
    EXPECT_TRUE(belongings::find_item(session.hunter(), first));
    EXPECT_FALSE(belongings::find_item(session.hunter(), second));
    EXPECT_FALSE(shown("ItemComparison"));

    const std::string said = news();
    click("CloseService");
    EXPECT_FALSE(shown("QuartermasterPage"));
    click("Quartermaster");
    EXPECT_EQ(news(), said) << "Tessa remembers";
}

// Nel's mounts are offered one after the other, and each is paid for once.
TEST_F(TradeTest, mounts_require_gold_and_the_previous_mount) {
    session.change().gold = mounts::profile(mounts::eagle)->gold - 1;
    click("Quartermaster");
    EXPECT_FALSE(shown(mounts::eagle)->enabled());
    click("CloseService");
    session.change().gold = mounts::profile(mounts::eagle)->gold + mounts::profile(mounts::strider)->gold;
    click("Quartermaster");
    EXPECT_FALSE(shown(mounts::strider)->enabled());
    click(mounts::eagle);
    EXPECT_FALSE(shown(mounts::eagle));
    click(mounts::strider);
    EXPECT_EQ(gold(), 0);
    EXPECT_EQ(mounts::active_mount_data(session.hunter().mounts)->key, mounts::eagle);

    struct Case {
        int level;
        bool victory;
        std::string_view says;
    };
    const int level = mounts::profile(mounts::drakeling)->min_level;
    for (const Case& one : {Case{level, false, "hv_dragon_requirements"},
                            Case{level - 1, true, "hv_dragon_ready_later"}, Case{level, true, ""}}) {
        click("CloseService");
        session.change().level = one.level;
        session.change().mounts.mount_duo_victory = one.victory;
        click("Quartermaster");
        EXPECT_TRUE(one.says.empty() || shows(lang::t(one.says, level)));
        EXPECT_EQ(shown("BondDrakeling") != nullptr, one.says.empty());
    }
    click("BondDrakeling");
    EXPECT_EQ(session.hunter().mounts.mounts.size(), 3u);
}

TEST_F(TradeTest, an_old_offer_of_training_is_refused) {
    session.change().gold = 1550;
    click("Attributes");
    click("EnduranceTraining");
    ASSERT_TRUE(deeds::buy_endurance_training(session, 0));  // the page still offers the first rank
    click("BuyEnduranceTraining");
    EXPECT_EQ(gold(), 1500);
    EXPECT_EQ(shown("TrainingFeedback")->shown_text(), lang::t("hv_training_retry"));
    click("BuyEnduranceTraining");
    EXPECT_EQ(gold(), 1400);
}
