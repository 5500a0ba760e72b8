#include "game/bosses/rival_roster.hpp"
#include "game/career/rivals.hpp"
#include "game/session/deeds/goals.hpp"
#include "screens/haven/haven.hpp"
#include "tests/engine/ui/player.hpp"
#include "tests/screens/screen_test.hpp"

using namespace qf;

namespace {

struct BoardsTest : ScreenTest {
    std::optional<HavenScreen> haven;

    void SetUp() override {
        ASSERT_TRUE(session.login("Mira"));
        haven.emplace(needs, HavenScreen::Mode::home);
    }
    void click(std::string_view control) {
        haven->controls.settle();
        ASSERT_TRUE(haven->controls.find(control)) << control;
        ui::Player{haven->controls}.click(control);
        haven->controls.settle();
    }
    bool shows(std::string_view text) {
        bool found = false;
        haven->controls.for_each([&](const ui::Control& control) { found |= control.shown_text() == text; });
        return found;
    }
    bool offers(std::string_view button) {
        const ui::Control* found = haven->controls.find(button);
        return found && found->enabled();
    }
    const HunterState& hunter() const { return session.hunter(); }
};

}

TEST_F(BoardsTest, APatrolCountsFromWhenItWasTakenAndPaysOnce) {
    const HuntContract first = contract_table().contracts.front();
    session.change().kills = 50;
    const int points = hunter().skills.skill_points;
    click("Contracts");
    click("AcceptContract");
    EXPECT_FALSE(offers("ClaimContract")) << "what fell before doesn't count";
    click("CloseService");
    const Station& board = stations().back();
    EXPECT_FALSE(board.owes(session));

    session.change().kills += first.kills;
    EXPECT_TRUE(board.owes(session)) << "his plate calls";
    click("Contracts");
    auto* claim = dynamic_cast<ui::Button*>(haven->controls.find("ClaimContract"));
    claim->act();
    claim->act();  // before the page is written anew
    haven->controls.settle();
    EXPECT_EQ(hunter().skills.skill_points, points + first.points);
    EXPECT_TRUE(shows(ProtoLang::pick(contract_table().contracts[1].name)));
    EXPECT_TRUE(offers("AcceptContract"));
    EXPECT_TRUE(haven->controls.find("ContractPaid"));
}

TEST_F(BoardsTest, TheMerchantPaysForHisBossAlone) {
    click("Contracts");
    EXPECT_FALSE(haven->controls.find("ClaimMerchantBounty"));
    click("CloseService");
    session.change().frontier.marches_delivered = true;
    click("Contracts");
    EXPECT_FALSE(offers("ClaimMerchantBounty"));
    click("CloseService");

    deeds::record_myth_boss(session, contract_table().merchant_bounty.target);
    const int stones = hunter().stones;
    click("Contracts");
    click("ClaimMerchantBounty");
    EXPECT_EQ(hunter().stones, stones + contract_table().merchant_bounty.stones);
    EXPECT_TRUE(shows(ProtoLang::t("march_bounty_paid")));
}

TEST_F(BoardsTest, WhatARivalTeachesThisWeekIsWonApartFromWhatTheyCarry) {
    const RivalHuntEntry rival = hunt_entries(load_weekly()).front();
    ASSERT_TRUE(rival.projectile_reward);
    ASSERT_TRUE(deeds::claim_rival_hunter(session, rival.hunter));
    click("Contracts");
    click("RivalBounties");
    EXPECT_EQ(ui::Player{haven->controls}.focus(), rival.hunter);
    EXPECT_TRUE(shows(ProtoLang::t("rival_board_pending")));
    ASSERT_TRUE(deeds::claim_rival_hunter(session, rival.hunter, &*rival.projectile_reward));
    click(rival.hunter);
    EXPECT_TRUE(shows(ProtoLang::t("rival_board_paid")));
    click("BackToContracts");
    EXPECT_EQ(ui::Player{haven->controls}.focus(), "RivalBounties");
}

TEST_F(BoardsTest, WhereNoBrowserOpensTheAddressIsTold) {
    click("Codex");
    click("FieldNotes");
    const std::string address = "https://en.wikipedia.org/wiki/Bell-ringer";
    dynamic_cast<ui::Button*>(haven->controls.find(address))->act();
    haven->controls.settle();
    EXPECT_TRUE(shows(ProtoLang::t("hv_codex_no_browser", address)));
}
