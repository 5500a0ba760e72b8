#include "view/atmosphere/grass_motion.hpp"

#include <gtest/gtest.h>

#include <algorithm>
#include <vector>

namespace qf {

constexpr GrassMotion::Walker hunter{1, {0, 0}};

static std::vector<float> pressed_at(const GrassMotion& grass) {
    GrassMotion::Pressed pressed = grass.pressed();
    std::vector<float> places;
    for (int i = 0; i < pressed.count; ++i)
        places.push_back(pressed.footfalls[static_cast<std::size_t>(i)].r);
    std::ranges::sort(places);
    return places;
}

// The hunter takes two steps; twelve others stand 8, 14, 20 ... 74 pixels away.
static GrassMotion walked(float effects, bool far_first) {
    GrassMotion grass;
    grass.effects = effects;
    grass.update(hunter, 0);
    grass.offer(1, {1, 0}, 33, 1), grass.offer(1, {2, 0}, 33, 1);
    for (int i = 0; i < 12; ++i) {
        int which = far_first ? 11 - i : i;
        grass.offer(static_cast<std::uint64_t>(10 + which), {8.0f + 6 * which, 0}, 23, 0.9f);
    }
    return grass;
}

TEST(GrassMotionTest, the_hunters_steps_and_the_nearest_others_count) {
    for (bool far_first : {false, true}) {
        EXPECT_EQ(pressed_at(walked(0.5f, far_first)), (std::vector<float>{1, 2, 8, 14, 20, 26, 32, 38}));
        EXPECT_EQ(pressed_at(walked(0.1f, far_first)), (std::vector<float>{2, 8, 14}));
    }
}

TEST(GrassMotionTest, grass_rises_again) {
    GrassMotion grass = walked(0.5f, false);
    grass.update(hunter, 0.34f);
    EXPECT_NEAR(grass.pressed().footfalls[0].a, 0.5f, 0.01f);
    grass.update(hunter, 0.35f);
    EXPECT_EQ(grass.pressed().count, 0);
}

TEST(GrassMotionTest, airborne_bodies_leave_no_steps) {
    GrassMotion grass = walked(0.5f, false);
    grass.forget_jumped([](std::uint64_t actor) { return Vec2(actor == 10 ? 60 : 8 + 6 * (actor - 10), 0); });
    EXPECT_EQ(pressed_at(grass), (std::vector<float>{1, 2, 14, 20, 26, 32, 38}));
    grass.update(GrassMotion::Walker{1, {72, 0}}, 0);
    EXPECT_EQ(grass.pressed().count, 7);
    grass.update(GrassMotion::Walker{1, {168, 0}}, 0);
    EXPECT_EQ(grass.pressed().count, 0);
}

TEST(GrassMotionTest, only_grass_near_a_hunter_is_pressed) {
    GrassMotion grass;
    grass.offer(5, {0, 0}, 20, 1);
    grass.update(hunter, 0);
    grass.offer(5, {361, 0}, 20, 1);
    EXPECT_EQ(grass.pressed().count, 0);
}

}
