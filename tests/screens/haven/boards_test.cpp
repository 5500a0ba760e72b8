#include "engine/ui/text_field.hpp"
#include "game/bosses/rival_roster.hpp"
#include "game/career/rivals.hpp"
#include "game/session/deeds/companions.hpp"
#include "game/session/deeds/goals.hpp"
#include "tests/screens/haven/in_haven.hpp"

using namespace qf;

namespace {

struct BoardsTest : InHaven {
    bool offers(std::string_view button) const { return shown(button) && shown(button)->enabled(); }
};

}

TEST_F(BoardsTest, a_patrol_counts_from_its_acceptance_and_pays_once) {
    const HuntContract first = contract_table().contracts.front();
    session.change().kills = 50;
    deeds::accept_first_mount_quest(session);  // he offers that quest, too
    const int points = hunter().skills.skill_points;
    click("Contracts");
    click("AcceptContract");
    EXPECT_FALSE(offers("ClaimContract")) << "earlier kills don't count";
    EXPECT_EQ(ui::Player{haven->controls}.focus(), "CloseService");
    click("CloseService");
    const Station& board = stations().back();
    EXPECT_FALSE(board.has_reward(session));

    session.change().kills += first.kills;
    EXPECT_TRUE(board.has_reward(session)) << "his plate has a reward mark";
    click("Contracts");
    EXPECT_EQ(ui::Player{haven->controls}.focus(), "ClaimContract") << "Enter collects";
    auto* claim = dynamic_cast<ui::Button*>(haven->controls.find("ClaimContract"));
    claim->act();
    claim->act();  // before the page is rebuilt
    haven->controls.settle();
    EXPECT_EQ(hunter().skills.skill_points, points + first.points);
    EXPECT_TRUE(shows(lang::pick(contract_table().contracts[1].name)));
    EXPECT_TRUE(offers("AcceptContract"));
    EXPECT_TRUE(shown("ContractPaid"));
}

TEST_F(BoardsTest, the_merchant_pays_only_for_his_boss) {
    click("Contracts");
    EXPECT_FALSE(shown("ClaimMerchantBounty"));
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
    EXPECT_TRUE(shows(lang::t("march_bounty_paid")));
}

TEST_F(BoardsTest, the_weekly_skill_of_a_rival_is_a_separate_reward) {
    const RivalHuntEntry rival = hunt_entries(load_weekly()).front();
    ASSERT_TRUE(rival.projectile_reward);
    ASSERT_TRUE(deeds::claim_rival_hunter(session, rival.hunter));
    click("Contracts");
    click("RivalBounties");
    EXPECT_EQ(ui::Player{haven->controls}.focus(), rival.hunter);
    EXPECT_TRUE(shows(lang::t("rival_board_pending")));
    EXPECT_TRUE(shows(lang::t("rival_board_paid")));
    ASSERT_TRUE(deeds::claim_rival_hunter(session, rival.hunter, &*rival.projectile_reward));
    click(rival.hunter);
    EXPECT_FALSE(shows(lang::t("rival_board_pending")));
    click("BackToContracts");
    EXPECT_EQ(ui::Player{haven->controls}.focus(), "RivalBounties");
}

TEST_F(BoardsTest, an_expedition_says_how_to_get_there) {
    session.change().level = 60;
    for (const char* next : {"hunt_expedition_where", "endgame_contract_accepted"}) {
        click("Codex");
        click("Expeditions");
        EXPECT_TRUE(shows(lang::t(next))) << next;
        click("CloseService");
        deeds::accept_endgame_contract(session, "core.endgame.ebbmaw");
    }
}

TEST_F(BoardsTest, an_address_is_shown_if_no_browser_opens) {
    click("Codex");
    click("FieldNotes");
    const std::string address = "https://en.wikipedia.org/wiki/Bell-ringer";
    dynamic_cast<ui::Button*>(haven->controls.find(address))->act();
    haven->controls.settle();
    EXPECT_TRUE(shows(lang::t("hv_codex_no_browser", address)));
}

TEST_F(BoardsTest, a_half_typed_name_survives_a_refresh) {
    session.change().companions.pets = {{.uid = 1, .name = {"Wisp", ""}, .recovery_left = 0.1f},
                                        {.uid = 2, .name = {"Boar", ""}}};
    click("Stables");
    click("CompanionDetails_2");
    click("Nickname_2");
    ui::Player{haven->controls}.send({.kind = InputEvent::Kind::text, .text = "Moonf"});
    for (int step = 0; step < 12; ++step) haven->fixed_step(1.0 / 60);
    EXPECT_LE(hunter().companions.pets.front().recovery_left.value_or(0), 0);
    EXPECT_EQ(dynamic_cast<const ui::TextField*>(shown("Nickname_2"))->text(), "Moonf");
    EXPECT_EQ(ui::Player{haven->controls}.focus(), "Nickname_2");
}
