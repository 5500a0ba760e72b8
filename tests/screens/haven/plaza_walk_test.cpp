#include "screens/haven/plaza_walk.hpp"

#include "game/content/haven_places.hpp"

#include <gtest/gtest.h>

using namespace qf;

namespace {

constexpr float step_s = 1 / 60.0f;

// The length of the walk until the hunter stops. They must never be in the ring.
float walk_there(PlazaWalk& walk, Vec2 point) {
    walk.walk_to(point);
    float length = 0;
    do {
        const Vec2 before = walk.at;
        walk.step({0, 0}, step_s);
        EXPECT_FALSE(haven::ring.contains(walk.at)) << walk.at.x << " " << walk.at.y;
        length += glm::distance(before, walk.at);
    } while (walk.walks);
    return length;
}

}

TEST(PlazaWalkTest, a_click_makes_the_hunter_walk_around_the_ring) {
    struct Case {
        Vec2 from, to;
        float longer;  // at most this many times the straight way
    };
    const Case cases[]{{haven::spawn, haven::spawn + Vec2(18, 0), 1},
                       {haven::spawn, {515, 178}, 1.2f},
                       {{320, 232}, {320, 105}, 4},  // from its very edge to the other side
                       {{483, 170}, {100, 170}, 1.4f},
                       {{160, 100}, {480, 100}, 1}};
    for (const Case& one : cases) {
        SCOPED_TRACE(one.to.x);
        PlazaWalk walk;
        walk.at = one.from;
        const float length = walk_there(walk, one.to);
        EXPECT_EQ(walk.at, one.to);
        EXPECT_LE(length, glm::distance(one.from, one.to) * one.longer + 0.01f);
    }
}

TEST(PlazaWalkTest, clicks_on_blocked_places_are_ignored) {
    PlazaWalk walk;
    walk.walk_to(haven::spawn + Vec2(60, 0));
    for (const Vec2 nowhere : {haven::ring.center(), Vec2(20, 200), Vec2(320, 300)}) walk.walk_to(nowhere);
    for (int i = 0; i < 60; ++i) walk.step({0, 0}, step_s);
    EXPECT_EQ(walk.at, haven::spawn + Vec2(60, 0));
}

TEST(PlazaWalkTest, keys_and_stick_slide_along_obstacles) {
    PlazaWalk walk;
    walk.walk_to({100, 280});
    for (int i = 0; i < 60; ++i) walk.step({0, -1}, step_s);  // a key ends the walk to the clicked point
    EXPECT_FLOAT_EQ(walk.at.x, haven::spawn.x);
    EXPECT_NEAR(walk.at.y, haven::ring.end().y, 2);
    walk.stick = {1, -1};
    for (int i = 0; i < 600; ++i) walk.step({0, 0}, step_s);
    EXPECT_EQ(walk.at, Vec2(haven::walk_bounds.end().x, haven::walk_bounds.pos.y));
    EXPECT_FALSE(walk.faces_left);
    walk.stick = {0.2f, 0.3f};  // a worn stick is never quite centred
    walk.step({0, 0}, step_s);
    EXPECT_FALSE(walk.walks);
}
