/*
 * Walks and flies along one made-up trail that climbs 28 over 20 columns, runs level for 4 and
 * then descends. Strides shrink only on the climb, and flyers are lifted most near the saddle.
 */
#include "game/world/palecrown_trail.hpp"

#include <gtest/gtest.h>

namespace qf {

namespace {

// Up to a saddle in the east, level there, and down.
const PalecrownTrail trail({0, 0, 2, {{0, 10, 0}, {20, 10, 28}, {24, 10, 28}, {40, 10, 2}}});
// Gives the middle of a tile in row 10; aside counts in tiles across the trail.
Vec2 on_trail(float column, float aside = 0) { return Vec2(column + 0.5f, 10.5f + aside) * tile_px; }

}

TEST(PalecrownTrail, slows_down_only_uphill) {
    struct Case {
        const char* what;
        Vec2 at, step;
        bool shorter;
    };
    for (const Case& c : {Case{"up", on_trail(10), {8, 0}, true},
                          {"back down", on_trail(10), {-8, 0}, false},
                          {"across", on_trail(10), {0, 8}, false},
                          {"level", on_trail(22), {8, 0}, false},
                          {"beyond the saddle", on_trail(30), {8, 0}, false},
                          {"beside it", on_trail(10, 2.1f), {8, 0}, false},
                          {"standing", on_trail(10), {0, 0}, false}}) {
        // Strides that aren't shortened must come back exactly as they were, hence no tolerance
        // below.
        const float before = glm::length(c.step), after = glm::length(trail.ground_stride(c.at, c.step));
        if (c.shorter)
            EXPECT_LT(after, before - 0.05f) << c.what;
        else
            EXPECT_EQ(after, before) << c.what;
    }
}

TEST(PalecrownTrail, lifts_flyers_over_its_saddle) {
    EXPECT_GT(trail.flight_relief(on_trail(20)), 0.99f);
    EXPECT_LT(trail.flight_relief(on_trail(0)), 0.15f);
    EXPECT_EQ(trail.flight_relief(on_trail(20, 7)), 0);
    // Four tiles aside the lift is only partial; at seven it has ended.
    const float beside = trail.flight_relief(on_trail(22, 4));
    EXPECT_TRUE(beside > 0.1f && beside < 0.9f) << beside;
}

}
