/*
 * Checks darkness and shadows over a day of 180 seconds that begins at noon.
 */
#include "game/world/day_cycle.hpp"

#include <gtest/gtest.h>

namespace qf {

TEST(DayCycleTest, night_falls_and_ends_within_three_minutes) {
    // 3690 is 20 whole days and 90 seconds, so it is midnight again.
    for (auto [day_s, night] : {std::pair{0.0, 0.0f}, {45, 0.5f}, {90, 1}, {135, 0.5f}, {180, 0}, {3690, 1}})
        EXPECT_NEAR(night_at(day_s), night, 1e-4f) << day_s;
    EXPECT_NEAR(night_at(day_s_at_hour(12)), 0, 1e-4f);
    EXPECT_NEAR(night_at(day_s_at_hour(24)), 1, 1e-4f);
}

TEST(DayCycleTest, shadows_turn_get_longer_and_fade) {
    Sun noon = sun_at(0), evening = sun_at(45), midnight = sun_at(90);
    // At noon the shadow's offset has length 0.72 and an angle of 0.74 radians.
    EXPECT_NEAR(noon.cast.x, 0.72f * std::cos(0.74f), 1e-4f);
    EXPECT_NEAR(noon.cast.y, 0.72f * std::sin(0.74f), 1e-4f);
    EXPECT_NEAR(noon.shadow, 0.57f, 1e-4f);
    EXPECT_GT(angle_of(evening.cast), angle_of(noon.cast));
    EXPECT_GT(glm::length(evening.cast), glm::length(noon.cast));
    EXPECT_NEAR(glm::length(midnight.cast), 1.28f, 1e-4f);
    EXPECT_EQ(midnight.shadow, 0);
    EXPECT_EQ(midnight.daylight, 0);
}

}
