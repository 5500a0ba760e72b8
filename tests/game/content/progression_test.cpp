#include "game/content/progression.hpp"

#include <gtest/gtest.h>

using namespace qf::progression;

TEST(Progression, levels_require_kills) {
    EXPECT_EQ(kills_for_level(-4), 6);
    EXPECT_EQ(kills_for_level(3), 11);
    EXPECT_EQ(kills_for_level(101), 60);
    EXPECT_EQ(kills_between_levels(1, 60), 1456);
    EXPECT_EQ(kills_between_levels(60, 100), 1980);
    EXPECT_EQ(kills_between_levels(6, 3), 0);

    struct Case {
        int kills, level;
        double progress;
    };
    for (Case c :
         {Case{-5, 1, 0}, {5, 1, 5 / 6.0}, {6, 2, 0}, {1455, 59, 38 / 39.0}, {1456, 60, 1}, {99999, 60, 1}}) {
        LevelStatus status = pre_mastery_status(c.kills);
        EXPECT_EQ(status.level, c.level) << c.kills;
        EXPECT_DOUBLE_EQ(status.progress, c.progress) << c.kills;
    }
}

TEST(Progression, mastery_gives_points_until_the_fifth_prestige) {
    struct Case {
        int kills, level, prestige, points;
        double progress;
    };
    for (Case c : {Case{0, 60, 0, 0, 0},
                   {1, 60, 0, 0, 0.025},
                   {40, 61, 0, 1, 0},
                   {1979, 99, 0, 39, 58 / 59.0},
                   {1980, 100, 0, 40, 0},
                   {2079, 100, 0, 40, 0.99},
                   {2080, 100, 1, 42, 0},
                   {2480, 100, 5, 50, 0},
                   {2603, 100, 6, 50, 0.23}}) {
        MasteryStatus status = mastery_status(c.kills);
        EXPECT_EQ(status.level, c.level) << c.kills;
        EXPECT_EQ(status.prestige, c.prestige) << c.kills;
        EXPECT_EQ(status.points, c.points) << c.kills;
        EXPECT_DOUBLE_EQ(status.progress, c.progress) << c.kills;
    }
}

TEST(Progression, strength_follows_one_curve) {
    EXPECT_EQ(curve(0), 1.0);
    EXPECT_EQ(curve(150), curve(100));
    EXPECT_NEAR(curve(60), 5.6078, 1e-4);
    EXPECT_NEAR(power_mult(100, boss_edge), 15.756231, 1e-6);
    EXPECT_NEAR(armor_k(100), 1625.62, 0.01);
    EXPECT_EQ(power_mult(80, 0), 1.0);
    EXPECT_EQ(per_attribute(250), 100);
}
