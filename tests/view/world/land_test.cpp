/*
 * Checks that positions on the land map wrap into a single period, also from the left of the
 * origin, and that a dye keeps a colour when both its ends are alike but shifts it when they
 * differ.
 */
#include "view/world/dye.hpp"
#include "view/world/land_map.hpp"

#include <gtest/gtest.h>

namespace qf {

TEST(LandMapTest, places_repeat_on_both_sides_of_the_origin) {
    constexpr float period = LandMap::period;
    for (auto [from, to] : {std::pair{0.0f, 0.0f}, {-1, period - 1}, {period + 5, 5}, {-2 * period, 0}})
        EXPECT_EQ(LandMap::wrapped({{from, from}, {640, 360}}), (Rect{{to, to}, {640, 360}})) << from;
}

TEST(DyeTest, similar_colours_stay_and_different_ones_are_replaced) {
    constexpr Color painted(0x3b533a), warm(0xc0a080);
    // Each channel keeps a share of itself and gains a wash that grows with the brightness of the
    // whole colour.
    auto dyed = [](Color color, const Dye& dye) {
        float bright = brightness(color);
        return Color(color.r * dye.keep.r + bright * dye.wash.r, color.g * dye.keep.g + bright * dye.wash.g,
                     color.b * dye.keep.b + bright * dye.wash.b);
    };
    Color same = dyed(warm, dye(painted, painted, 0.5f)),
          blue = dyed(warm, dye(painted, Color(0x304090), 0.5f));
    EXPECT_NEAR(same.r, warm.r, 0.01f);
    EXPECT_NEAR(same.b, warm.b, 0.01f);
    EXPECT_GT(blue.b, 1.5f * blue.r);
}

}
