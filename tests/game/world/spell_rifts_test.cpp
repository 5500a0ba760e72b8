/*
 * Checks which steps a rift blocks and which snapshots of rifts a guest takes over.
 */
#include "game/world/spell_rifts.hpp"

#include <gtest/gtest.h>

namespace qf {
namespace {

TEST(SpellRift, stops_steps_into_or_across_it) {
    // The last number turns the rift upright: 100 long in y and 14 wide in x.
    const Rect rift = spell_rift::bounds({0, 0, 100, 1});
    EXPECT_EQ(rift, (Rect{{-7, -50}, {14, 100}}));
    struct Case {
        Vec2 from, to;
        bool stopped;
    };
    // Touching the edge at -7 counts as entering. A step that starts inside is allowed, so a
    // caught body can leave.
    for (const Case& step :
         {Case{{-20, 0}, {0, 0}, true}, Case{{-20, 0}, {-7, 0}, true}, Case{{-20, 0}, {20, 0}, true},
          Case{{0, 0}, {20, 0}, false}, Case{{0, 0}, {2, 0}, false}, Case{{-20, 0}, {-8, 0}, false},
          Case{{-20, -45}, {0, -70}, false}, Case{{-20, 60}, {20, 60}, false},
          Case{{-8, -60}, {-8, 60}, false}})
        EXPECT_EQ(spell_rift::crosses(rift, step.from, step.to), step.stopped)
            << step.from.x << "," << step.from.y << " to " << step.to.x << "," << step.to.y;
}

TEST(SpellRift, guests_accept_only_newer_and_valid_rifts) {
    SpellRiftState guest;
    EXPECT_TRUE(guest.take({.revision = 3, .rows = {{0, 0, 44, 0}}}));
    EXPECT_FALSE(guest.take({.revision = 2, .rows = {}}));
    // 44 is the shortest valid rift, and seven are too many. A refused snapshot leaves the rows
    // unchanged.
    EXPECT_FALSE(guest.take({.revision = 4, .rows = {{0, 0, 43.9, 0}}}));
    EXPECT_FALSE(guest.take({.revision = 4, .rows = std::vector<SpellRift>(7, {0, 0, 50, 0})}));
    EXPECT_EQ(guest.rows.size(), 1u);
}

}
}
