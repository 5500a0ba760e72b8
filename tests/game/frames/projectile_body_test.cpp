#include "game/frames/projectile_body.hpp"

#include <gtest/gtest.h>

using namespace qf;
using projectile_body::Hit;
using projectile_body::Sweep;

// A 20 x 10 frame with the feet at the middle of its lower edge. The body is an L: a bar on the left, with a
// foot to the right.
static FrameSet angled() {
    FrameSet set;
    set.width = 20, set.height = 10;
    set.root = {10, 10};
    BodyPicture picture;
    picture.strips = {2, 0, 16, 10};
    for (std::uint8_t row = 0; row < 10; ++row)
        for (std::uint8_t value : {row, std::uint8_t(2), std::uint8_t(row < 8 ? 6 : 16)})
            picture.strips.push_back(value);
    set.pictures = {picture, {}, {"", {0, 0, 0, 0}}};
    set.clips = {{"idle", 8, true, {{0, 1}}}, {"bare", 8, true, {{1, 1}}}, {"veiled", 8, true, {{2, 1}}}};
    return set;
}

class ProjectileBodyTest : public testing::Test {
protected:
    Hit sweep(const Sweep& sweep, std::string_view clip = "idle") {
        anim.play(clip);
        return projectile_body::sweep_pose(anim, place, pose, sweep);
    }

    FrameSet set = angled();
    AnimState anim{&set};
    BodyPlace place = [this] {
        BodyPlace p;
        align_root(p, &set, 0);
        return p;
    }();
    Transform pose = Transform::move({100, 50});  // the frame covers 90..110, 40..50
};

TEST_F(ProjectileBodyTest, hits_only_visible_pixels) {
    Hit bar = sweep({{120, 42}, {80, 42}, 1});
    ASSERT_EQ(bar.kind, Hit::Kind::touch);
    EXPECT_NEAR(bar.entry, (120 - 97) / 40.0f, 0.001f);
    EXPECT_NEAR(bar.contact.x, 96, 0.01f);
    EXPECT_EQ(sweep({{104, 38}, {104, 46}, 1}).kind, Hit::Kind::miss) << "the hollow of the L";
    EXPECT_EQ(sweep({{80, 51}, {120, 51}, 1}).kind, Hit::Kind::touch) << "touching the lowest row counts";
    EXPECT_EQ(sweep({{80, 53}, {120, 53}, 1}).kind, Hit::Kind::miss);
    EXPECT_EQ(sweep({{93, 45}, {93, 45}, 1}).entry, 0) << "a shot that starts inside";
}

TEST_F(ProjectileBodyTest, depends_on_the_bodys_motion_flip_and_size) {
    place.flip = true;  // the bar is now at 104..108
    EXPECT_NEAR(sweep({{120, 42}, {80, 42}, 1}).contact.x, 108, 0.01f);
    place.flip = false;

    // The body moves 80 to the right and ends at 100; the shot crosses its path in the middle of the step.
    Hit crossed = sweep({{54, 30}, {54, 60}, 1, {80, 0}});
    ASSERT_EQ(crossed.kind, Hit::Kind::touch);
    EXPECT_NEAR(crossed.contact.x, 54, 1.5f);

    pose = {{2, 0}, {0, 2}, {100, 50}};  // twice as large: 80..120, 30..50
    EXPECT_NEAR(sweep({{130, 34}, {70, 34}, 1}).contact.x, 92, 0.01f);
}

TEST_F(ProjectileBodyTest, reports_bodies_without_a_silhouette) {
    EXPECT_EQ(sweep({{120, 42}, {80, 42}, 1}, "bare").kind, Hit::Kind::no_silhouette);
    EXPECT_EQ(sweep({{120, 42}, {80, 42}, 1}, "veiled").kind, Hit::Kind::miss);
    EXPECT_EQ(projectile_body::circle_entry({-10, 0}, {20, 0}, 5), 0.25f);
    EXPECT_TRUE(std::isinf(projectile_body::circle_entry({-10, 0}, {-20, 0}, 5)));
}
