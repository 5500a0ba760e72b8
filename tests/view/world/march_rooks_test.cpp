/*
 * Puts a flock at a fixed home and asks for its rooks at chosen times, first after a sudden
 * startle, then while a hunter comes, stays, leaves and comes back.
 */
#include "view/world/march_rooks.hpp"

#include <gtest/gtest.h>

namespace qf {

namespace {

constexpr Vec2 home{500, 300};

bool all_perch(const RookFlock& flock, double now_s) {
    for (int i = 0; i < RookFlock::rooks; ++i)
        if (flock.rook(i, now_s).pose != 0) return false;
    return true;
}

}

TEST(RookFlock, flies_away_when_startled_and_returns) {
    for (auto [by, away] : {std::pair{Vec2(30, 0), -1.0f}, {Vec2(0, 20), -1.0f}, {Vec2(-30, 0), 1.0f}}) {
        RookFlock flock(home);
        Vec2 perch = flock.rook(0, 9).place;
        flock.startle(home + by, 10);
        // The second fright comes from the opposite side 0.3 s later, so a flock that turned would
        // fail the direction checks below.
        flock.startle(home - by, 10.3);  // too late to turn
        RookFlock::Rook rook = flock.rook(0, 10.5);
        EXPECT_GT(away * (rook.place.x - perch.x), 20) << by.x;
        EXPECT_LT(rook.place.y, perch.y - 20);
        EXPECT_EQ(rook.left, away < 0);
        EXPECT_TRUE(all_perch(flock, 13));
        EXPECT_EQ(flock.rook(0, 13).place, perch);
    }
}

TEST(RookFlock, gets_used_to_a_hunter_who_stays) {
    RookFlock flock(home);
    // At 75 the rooks stay and at 73 they fly, which pins the startling distance between the two.
    flock.watch(home + Vec2(75, 0), 1);
    EXPECT_TRUE(all_perch(flock, 2));
    flock.watch(home + Vec2(73, 0), 2);
    EXPECT_FALSE(all_perch(flock, 3));
    flock.watch(home, 6);
    EXPECT_TRUE(all_perch(flock, 7));
    // Moving 80 away ends the habit, so the same spot that was tolerated at 7 startles them again.
    flock.watch(home + Vec2(80, 0), 8);
    flock.watch(home, 9);
    EXPECT_FALSE(all_perch(flock, 10));
}

}
