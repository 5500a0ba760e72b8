#include "tests/screens/running_game.hpp"

#include <gtest/gtest.h>

#include <typeindex>

using namespace qf;

TEST(Quillfane, every_button_of_the_title_opens_a_different_screen) {
    TestFolder folder;
    RunningGame running;
    Screen* title = &running.game.loop().screen();
    std::set<std::type_index> seen{typeid(*title)};
    for (std::string_view way : {"LairsLegends", "CoOp", "ArenaConsole", "Packsmith"}) {
        running.click(way);
        running.game.loop().frame();
        Screen& shown = running.game.loop().screen();
        EXPECT_TRUE(seen.insert(typeid(shown)).second) << way;
        running.game.loop().open({"title", {}});
    }
}

TEST(Quillfane, films_are_shown_over_the_title) {
    TestFolder folder;
    RunningGame running("films");
    EXPECT_TRUE(running.controls().find("TeaserGallery"));
    ui::Player{running.controls()}.tap(Key::escape);
    running.game.loop().frame();
    EXPECT_FALSE(running.controls().find("TeaserGallery"));
    EXPECT_TRUE(running.controls().find("QuickStart"));
}

TEST(Quillfane, the_summary_of_a_hunt_is_shown_once) {
    TestFolder folder;
    RunningGame running;
    auto reads_of_it = [&] { return running.controls().find("ResidentTestimony") != nullptr; };
    Session& session = running.game.session();
    session.login("Mira", {.class_id = "core.class.mage"});
    running.game.loop().open({"hunt", {}});
    session.change().gold += 40;
    running.game.loop().open({"haven", {}});
    EXPECT_TRUE(reads_of_it());
    running.game.loop().open({"haven", {}});
    EXPECT_FALSE(reads_of_it());
}

TEST(Quillfane, closing_its_page_saves_everything) {
    TestFolder folder;
    RunningGame running;
    Session& session = running.game.session();
    session.login("Mira", {.class_id = "core.class.mage"});
    session.change().gold = 123457;
    running.display.went_to_background.emit();
    EXPECT_NE(files::read(session.save_path()).value_or("").find("123457"), std::string::npos);
}
