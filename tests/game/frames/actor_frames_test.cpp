#include "game/frames/actor_frames.hpp"

#include "game/frames/enemy_art.hpp"
#include "game/settings/settings.hpp"

#include <gtest/gtest.h>

using namespace qf;

// These look at the painted actors that the build leaves beside the tests.
class ActorFrames : public testing::Test {
protected:
    void TearDown() override { settings().display = {}; }
};

TEST_F(ActorFrames, FollowTheArtThatThePlayerChose) {
    const FrameSet *reaver = ProtoSprites::hero_frames("core.class.reaver"),
                   *stalker = ProtoSprites::stalker_frames();
    ASSERT_TRUE(reaver && stalker);
    EXPECT_NE(reaver, ProtoSprites::hero_frames("core.class.archer"));
    EXPECT_TRUE(ProtoSprites::hero_frames("core.class.archer")->archer_hunter);

    settings().display.preview_actor_art = false;
    EXPECT_EQ(ProtoSprites::hero_frames("core.class.reaver")->armor_hunter_rig, HunterRig::baseline);
    EXPECT_NE(ProtoSprites::stalker_frames(), stalker);
    EXPECT_FALSE(EnemyArt::boss_frames("boss"));
    EXPECT_TRUE(EnemyArt::boss_frames("thundercrest_wyrm")) << "a giant has no small version";

    settings().display.preview_actor_art = true;
    EXPECT_EQ(ProtoSprites::hero_frames("core.class.reaver"), reaver);

    const FrameSet* drake = ProtoBundleArt::frames_for("marsh_drake");
    settings().display.preview_marsh_drake = true;
    const FrameSet* other = ProtoBundleArt::frames_for("marsh_drake");
    ASSERT_TRUE(drake && other);
    EXPECT_NE(other, drake);
    EXPECT_EQ(ProtoBundleArt::rig_of(other->name), ProtoBundleArt::rig_of(drake->name));
}

TEST_F(ActorFrames, AlwaysFindABody) {
    EXPECT_EQ(ProtoSprites::creature_frames("golem"), frame_set("golem"));
    EXPECT_EQ(ProtoSprites::creature_frames("no such thing"), frame_set("gloamfen_stalker"));
    EXPECT_FALSE(ProtoBundleArt::frames_for("../../saves/hunter"));
    EXPECT_EQ(ProtoBundleArt::frames_for("ember_drake_preview"), frame_set("ember_drake"));
}

TEST_F(ActorFrames, KnowWhichAnimalsMoveAlike) {
    for (const char* animal : {"golem", "golem_2", "golem_3"}) {
        EXPECT_EQ(ProtoBundleArt::frames_for(animal), frame_set(animal));
        EXPECT_EQ(ProtoBundleArt::rig_of(animal), "golem");
    }
}

TEST_F(ActorFrames, DressAHunter) {
    const FrameSet* hunter = ProtoSprites::hero_frames("core.class.mage");
    const FrameSet* bare = hunter_body_frames(hunter, false, true);
    EXPECT_EQ(hunter_body_frames(bare, false, false), hunter);
    const FrameSet* rider = hunter_body_frames(bare, true, false);
    EXPECT_TRUE(rider->hunter_seated);
    EXPECT_TRUE(armor_frames(rider, "gloamhide_vest")->hunter_seated);
    EXPECT_EQ(armor_frames(hunter, "gloamhide_vest")->clips.size(), hunter->clips.size());
    EXPECT_FALSE(armor_frames(hunter, "no such piece"));
}
