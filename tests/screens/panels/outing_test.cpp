#include "screens/panels/outing.hpp"
#include "tests/game/session/folder.hpp"

#include <gtest/gtest.h>

using namespace qf;

TEST(Outing, tells_what_came_of_a_hunt_and_nothing_of_one_that_was_undone) {
    const TestFolder folder;
    Session session;
    session.login("Mira");
    session.change().kills = 10;
    const Outing outing(session);
    EXPECT_EQ(outing.told(session), "");

    session.change().kills = 17;
    session.change().gold -= 5;
    const std::string told = outing.told(session);
    EXPECT_TRUE(told.starts_with("Felled: 7  ·  Gold: -5\n")) << told;

    session.change().level = 60;
    EXPECT_NE(outing.told(session).find("on your Regions page: What the Ebb Uncovers"), std::string::npos);

    session.change().kills = 9;  // a moment from before the hunt was brought back
    EXPECT_EQ(outing.told(session), "");
}
