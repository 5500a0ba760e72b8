#include "game/frames/actor_frames.hpp"

#include "game/frames/enemy_art.hpp"
#include "game/settings/settings.hpp"

#include <gtest/gtest.h>

using namespace qf;

// These tests use the painted actors that the build puts beside them.
class ActorFrames : public testing::Test {
protected:
    void TearDown() override { settings().display = {}; }
};

TEST_F(ActorFrames, depend_on_the_art_setting) {
    const FrameSet *reaver = sprites::hero_frames("core.class.reaver"), *stalker = sprites::stalker_frames();
    ASSERT_TRUE(reaver && stalker);
    EXPECT_NE(reaver, sprites::hero_frames("core.class.archer"));
    EXPECT_TRUE(sprites::hero_frames("core.class.archer")->archer_hunter);

    settings().display.painted_actors = false;
    EXPECT_EQ(sprites::hero_frames("core.class.reaver"), reaver) << "armour is only painted for this figure";
    EXPECT_NE(sprites::stalker_frames(), stalker);
    EXPECT_FALSE(enemy_art::boss_frames("boss"));
    EXPECT_TRUE(enemy_art::boss_frames("thundercrest_wyrm")) << "a giant has no small version";

    settings().display.painted_actors = true;
    EXPECT_EQ(sprites::stalker_frames(), stalker);

    const FrameSet* drake = bundle_art::frames_for("marsh_drake");
    settings().display.painted_marsh_drake = true;
    const FrameSet* other = bundle_art::frames_for("marsh_drake");
    ASSERT_TRUE(drake && other);
    EXPECT_NE(other, drake);
    EXPECT_EQ(bundle_art::rig_of(other->name), bundle_art::rig_of(drake->name));
}

TEST_F(ActorFrames, use_a_default_for_unknown_bodies) {
    EXPECT_EQ(sprites::creature_frames("golem"), frame_set("golem"));
    EXPECT_EQ(sprites::creature_frames("no such thing"), frame_set("gloamfen_stalker"));
    EXPECT_FALSE(bundle_art::frames_for("../../saves/hunter"));
    EXPECT_EQ(bundle_art::frames_for("ember_drake_preview"), frame_set("ember_drake"));
}

TEST_F(ActorFrames, know_which_animals_share_a_rig) {
    for (const char* animal : {"golem", "golem_2", "golem_3"}) {
        EXPECT_EQ(bundle_art::frames_for(animal), frame_set(animal));
        EXPECT_EQ(bundle_art::rig_of(animal), "golem");
    }
}

TEST_F(ActorFrames, exist_for_armour_and_riders) {
    const FrameSet* hunter = sprites::hero_frames("core.class.mage");
    const FrameSet* bare = hunter_body_frames(hunter, false, true);
    EXPECT_EQ(hunter_body_frames(bare, false, false), hunter);
    const FrameSet* rider = hunter_body_frames(bare, true, false);
    EXPECT_TRUE(rider->hunter_seated);
    EXPECT_TRUE(armor_frames(rider, "gloamhide_vest")->hunter_seated);
    EXPECT_EQ(armor_frames(hunter, "gloamhide_vest")->clips.size(), hunter->clips.size());
    EXPECT_FALSE(armor_frames(hunter, "no such piece"));
}
