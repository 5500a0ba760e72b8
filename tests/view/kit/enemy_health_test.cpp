#include "view/kit/enemy_health.hpp"

#include <gtest/gtest.h>

namespace qf {
namespace {

TEST(EnemyHealth, a_living_enemy_shows_at_least_a_pixel) {
    struct Case {
        float share, pixels;
    };
    for (const Case& given :
         {Case{-1, 0}, Case{0, 0}, Case{0.004f, 1}, Case{0.97f, 19}, Case{0.99f, 20}, Case{1, 20}})
        EXPECT_FLOAT_EQ(enemy_health::fill_fraction(given.share, 20) * 20, given.pixels) << given.share;
}

TEST(EnemyHealth, the_width_of_a_bar_depends_on_body_and_rank) {
    EXPECT_EQ(enemy_health::body_rect(9, -24, BarStyle::common), (Rect{{-11, -25}, {22, 4}}));
    EXPECT_EQ(enemy_health::body_rect(8, -24, BarStyle::elite).size, Vec2(26, 6));
    EXPECT_EQ(enemy_health::body_rect(20, -24, BarStyle::boss).size, Vec2(48, 7));
}

TEST(EnemyHealth, a_family_tints_its_bars) {
    const Color orun = enemy_health::theme_tint(enemy_marks::Design::orun);
    EXPECT_NEAR(orun.r * 255, 209, 1);
    EXPECT_NEAR(orun.g * 255, 165, 1);
    EXPECT_NEAR(orun.b * 255, 141, 1);
}

}
}
