#include "game/frames/enemy_art.hpp"
#include "game/frames/body_place.hpp"

#include <gtest/gtest.h>

using namespace qf;

static Clip clip(std::string name, std::vector<std::uint32_t> pictures) {
    Clip made{std::move(name), 8, true, {}};
    for (std::uint32_t picture : pictures) made.frames.push_back({picture, 1});
    return made;
}

TEST(EnemyArt, splits_a_strike_into_windup_and_release) {
    FrameSet painted;
    painted.clips = {clip("idle", {0}), clip("lunge", {1, 2, 3}), clip("windup", {0, 1, 2, 3}),
                     clip("attack", {4, 5})};
    const FrameSet* phased = enemy_art::common_frames(&painted);
    ASSERT_TRUE(phased);
    EXPECT_EQ(phased->find("lunge")->frames.size(), 4u);
    EXPECT_FALSE(phased->has("windup"));
    EXPECT_EQ(enemy_art::common_frames(&painted), phased);

    FrameSet plain;
    plain.clips = {clip("idle", {0}), clip("lunge", {1, 2})};
    phased = enemy_art::common_frames(&plain);
    ASSERT_TRUE(phased);
    EXPECT_FLOAT_EQ(phased->find("lunge")->frames[1].duration, 1.45f);
    EXPECT_EQ(phased->find("attack")->frames[1].picture, 0u);

    // Static, since frame sets must exist until the program ends.
    static const FrameSet unfit[]{{.clips = {clip("idle", {0}), clip("lunge", {1, 0})}},
                                  {.clips = {clip("idle", {0}), clip("walk", {1}), clip("lunge", {1, 2})}},
                                  {.clips = {clip("lunge", {1, 2})}}};
    for (const FrameSet& set : unfit) EXPECT_FALSE(enemy_art::common_frames(&set));
}

TEST(BodyPlace, puts_the_feet_of_the_art_on_the_ground) {
    FrameSet set;
    set.width = 48, set.height = 64;
    set.root = {24, 52};
    set.idle_top = 9;
    BodyPlace place;
    EXPECT_FALSE(place_roster_sprite(place, &set, 1));
    EXPECT_FALSE(place_boss_sprite(place, &set, 10));
    set.roster_height_scale = 1.1f;
    set.roster_hover = 3;
    ASSERT_TRUE(place_roster_sprite(place, &set, 1.5f));
    EXPECT_EQ(place.offset, Vec2(0, -20));
    EXPECT_FLOAT_EQ(place.scale.y, 1.65f);
    EXPECT_FLOAT_EQ(place.position.y, -4.5f);
    EXPECT_NEAR(idle_frame_top(place, set), -75.45f, 0.001f);

    set.contact_span = 90;
    set.contact_lift = 2;
    ASSERT_TRUE(place_boss_sprite(place, &set, 44.8f));
    EXPECT_NEAR(place.scale.x, 0.99556f, 0.0001f);
    EXPECT_EQ(place.offset.y, -22);

    set.species_tint_strength = 0.3f;
    EXPECT_EQ(visual_tint(&set, {1, 0, 0}), Color(1, 0.7f, 0.7f));
    EXPECT_EQ(visual_tint(nullptr, {1, 0, 0}), Color(1, 0, 0));
}
