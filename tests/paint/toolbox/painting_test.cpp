/*
 * Paints tiny subjects and compares single pixels, either with a known ramp colour or with another
 * pixel of the same picture. The first tests work on a flat painting, the others build a clay
 * model and paint it through a view. Clay is measured in model units and a painting in pixels, two
 * to a unit, which explains the doubled coordinates.
 */
#include "paint/toolbox/toolbox.hpp"

#include <gtest/gtest.h>

using namespace qf;
using namespace qf::paint;

TEST(Painting, removes_stray_pixels_but_keeps_small_details) {
    Painting painting(5, 5);
    for (int y = 0; y < 5; ++y)
        for (int x = 0; x < 5; ++x) painting.put(x, y, ramps::stone, 3);
    // A lone pixel of the surrounding material, two levels brighter, has to fall back to level 3.
    painting.put(2, 2, ramps::stone, 5);
    painting.put(4, 4, ramps::gold, 3);
    painting.tidy(Painting::Tidy::within_materials);
    EXPECT_EQ(painting.at(2, 2).color, ramps::stone[3]);
    EXPECT_EQ(painting.at(4, 4).color, ramps::gold[3]) << "other materials are kept";
}

TEST(Painting, outlines_are_softer_towards_the_light) {
    Painting painting(5, 5);
    for (int y = 1; y < 4; ++y)
        for (int x = 1; x < 4; ++x) painting.put(x, y, ramps::stone, 5);
    // The square covers 1 to 3, so the outline lands in rows and columns 0 and 4.
    painting.outline(Painting::Line::outside);
    auto sum = [&](int x, int y) {
        Color c = painting.at(x, y).color;
        return c.r + c.g + c.b;
    };
    EXPECT_GT(sum(2, 0), sum(2, 4));
    EXPECT_GT(sum(0, 2), sum(4, 2));
    EXPECT_TRUE(painting.at(0, 0).clear()) << "corners stay open";
}

TEST(Clay, is_placed_by_its_foot_and_lit_from_the_upper_left) {
    const Clay clay{.ramp = ramps::stone};
    ClayModel model;
    model.ball({0, 0, 10}, 8, clay);
    Painting ball = paint::paint(model, {});
    // The projected centre is doubled to get pixels. The radius of 8 units becomes 16 pixels, so
    // 19 below the centre is already outside the ball.
    Vec2i middle(ClayView{}.project({0, 0, 10}) * 2.0f);
    EXPECT_GT(ball.at(middle.x - 8, middle.y - 8).level, ball.at(middle.x + 8, middle.y + 8).level);
    EXPECT_TRUE(ball.at(middle.x, middle.y + 19).clear());
}

TEST(Clay, worn_parts_are_painted_separately_without_hidden_pixels) {
    const Clay body{.ramp = ramps::stone}, gold{.ramp = ramps::gold};
    ClayModel model;
    model.ball({0, 6, 10}, 6, body);
    model.layer(1);
    model.part();
    model.ball({4, -6, 12}, 6, gold);  // behind it, to the right
    ClayView worn;
    // Paints the gold ball alone, while the default view paints both layers.
    worn.only_layer = 1;
    Painting whole = paint::paint(model, {}), part = paint::paint(model, worn);
    int kept = 0;
    for (int y = whole.from().y; y < whole.to().y; ++y)
        for (int x = whole.from().x; x < whole.to().x; ++x) {
            // Whatever is left in the separate part must look just as it does in the whole
            // picture, where the body covers some of the gold.
            if (part.at(x, y).clear()) continue;
            ++kept;
            EXPECT_EQ(part.at(x, y).color, whole.at(x, y).color);
            EXPECT_NE(whole.at(x, y).ramp, ramps::stone);
        }
    // An empty part would pass the loop without a single comparison.
    EXPECT_GT(kept, 50);
}

TEST(Clay, has_the_same_pixels_with_or_without_neighbours) {
    const Clay ember{.ramp = {0x100000, 0x300000, 0x600000, 0xa03000, 0xe08000, 0xffe080}, .glow = 1};
    // A neighbour of 0 means that there is none; otherwise it is the distance to the right in
    // model units.
    auto painted = [&](float neighbour) {
        ClayModel model;
        model.ball({0, 0, 5}, 4, ember);
        model.limb({-3, 0, 2}, {3, 1, 9}, 1, 2, ember, 1);
        model.part();
        if (neighbour > 0) model.egg({neighbour, 0, 4}, {3, 2, 4}, up, right, ember);
        return paint::paint(model, {});
    };
    const Painting alone = painted(0);
    for (float neighbour : {14.0f, 15.5f, 16.0f}) {
        const Painting both = painted(neighbour);
        // Proves that the neighbour was painted at all: a distance of 15.5 puts it at pixel column
        // 31.
        ASSERT_TRUE(both.solid(static_cast<int>(2 * neighbour), -8));
        // Only the area of the lone model is compared, since the neighbour lies beyond it.
        for (int y = alone.from().y; y < alone.to().y; ++y)
            for (int x = alone.from().x; x < alone.to().x; ++x)
                ASSERT_EQ(both.at(x, y).color, alone.at(x, y).color) << x << ", " << y;
    }
}
