#include "screens/lairs/lair_menu.hpp"

#include "tests/engine/ui/player.hpp"
#include "tests/screens/screen_test.hpp"

namespace qf {
namespace {

struct LairMenuTest : ScreenTest {
    LairCollection collection{files::user_folder() / "lairs.txt"};
};

TEST_F(LairMenuTest, a_separate_hunter_visits_lairs) {
    LairMenu menu(needs, collection);
    ui::Player{menu.controls}.click("Explore");
    EXPECT_EQ(session.player_name(), "Lair Explorer");
    EXPECT_EQ(menu.take_next()->screen, "tour");
    ASSERT_TRUE(session.leave_character());
    EXPECT_FALSE(accounts::last_played()) << "a visitor has never hunted";
}

TEST_F(LairMenuTest, the_last_played_hunter_fights_in_trials) {
    session.login("Mira", {.class_id = "core.class.reaver"});
    ASSERT_TRUE(session.leave_character());
    LairMenu menu(needs, collection);
    ui::Player{menu.controls}.click("Practice");
    EXPECT_EQ(session.player_name(), "Mira");
    EXPECT_EQ(menu.take_next()->screen, "trial");
    ui::Player{menu.controls}.click("Back");
    EXPECT_FALSE(session.logged_in());

    ui::Player{menu.controls}.click("Explore");
    EXPECT_EQ(accounts::last_played()->name, "Mira");
    const LairMenu after(needs, collection);
    EXPECT_FALSE(session.logged_in());
}

TEST_F(LairMenuTest, progress_made_in_another_program_counts) {
    const std::string& lair = lair_chapter().playable.lairs.front().id;
    ASSERT_TRUE(LairCollection(files::user_folder() / "lairs.txt").record_clear(lair));
    const LairMenu menu(needs, collection);
    EXPECT_TRUE(menu.controls.find("Rush_" + lair)->enabled());
}

// The menu doesn't leave a hunter who couldn't be saved.
TEST_F(LairMenuTest, a_hunter_who_cannot_be_saved_does_not_leave) {
    session.login("Mira", {.class_id = "core.class.reaver"});
    folder.block(session.save_path());
    session.change().gold = 7;
    LairMenu menu(needs, collection);
    ui::Player player{menu.controls};
    player.click("Explore");
    EXPECT_EQ(session.player_name(), "Mira");
    EXPECT_FALSE(menu.take_next());
    EXPECT_TRUE(player.shows(lang::t("hunter_not_saved", "Mira")));
}

}
}
