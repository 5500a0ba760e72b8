/*
 * Paints a box and a coin and checks their light and edges.
 */
#include "paint/toolbox/toolbox.hpp"

#include <gtest/gtest.h>

using namespace qf;
using namespace qf::paint;

TEST(Planes, are_lit_from_the_upper_left) {
    const PlaneSolid solids[] = {box({-6, -6, 0}, {6, 6, 12})};
    // Values below any expected light make the test fail if a face is never painted.
    float top = -1, front = -1;
    const Surface surfaces[] = {[&](const Touch& touch) {
        if (touch.normal.z > 0.9f) top = touch.lit;
        if (touch.normal.y > 0.9f) front = touch.lit;
        return paint_of(ramps::stone, touch.lit * 5);
    }};
    Painting block(40, 40, {20, 26});
    build(block, solids, surfaces);
    EXPECT_GT(top, front);
    EXPECT_GT(front, 0);
    // Depth and height add up to 18 rows above the origin, so -17 is inside and -19 outside.
    EXPECT_TRUE(block.solid(0, -17)) << "the top's far edge, 6 behind and 12 up";
    EXPECT_FALSE(block.solid(0, -19));
}

TEST(Relief, is_crisp_at_every_size) {
    Relief coin;
    coin.add(disc(relief_center, 9), ramps::gold);
    for (int pixels : {28, 44}) {
        Painting painting = paint::paint(coin, pixels);
        for (int y = 0; y < pixels; ++y)
            for (int x = 0; x < pixels; ++x) {
                float alpha = painting.at(x, y).color.a;
                EXPECT_TRUE(alpha == 0 || alpha == 1);
            }
        // Gives 8 for 28 pixels and 13 for 44, so the two points lie on opposite sides of the
        // coin.
        int rim = pixels * 5 / 16;
        EXPECT_GT(painting.at(rim, rim).level, painting.at(pixels - rim, pixels - rim).level);
    }
}
