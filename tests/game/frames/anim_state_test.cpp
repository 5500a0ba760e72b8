#include "game/frames/anim_state.hpp"

#include <gtest/gtest.h>

using namespace qf;

static Clip timed_clip(std::string name, std::vector<float> durations, float fps = 8, bool loop = true) {
    Clip made{std::move(name), fps, loop, {}};
    for (float duration : durations)
        made.frames.push_back({static_cast<std::uint32_t>(made.frames.size()), duration});
    return made;
}

TEST(AnimState, stretches_a_clip_over_a_phase) {
    FrameSet set;
    set.clips = {timed_clip("lunge", {0.55f, 1.45f}, 8, false),
                 timed_clip("attack", {0.75f, 1.0f, 1.25f}, 5, false)};
    struct Case {
        const char* clip;
        double duration, elapsed;
        int frame;
        float progress;
    };
    for (const Case& c : {Case{"lunge", 0.4, 0, 0, 0}, Case{"lunge", 0.4, 0.1, 0, 0.909f},
                          Case{"lunge", 0.4, 0.2, 1, 0.310f}, Case{"lunge", 0.4, 9, 1, 1},
                          Case{"attack", 0.5, 0.2, 1, 0.45f}, Case{"attack", 0.5, 0.3, 2, 0.04f}}) {
        AnimState state(&set);
        state.play_phase(c.clip, c.duration, c.elapsed);
        EXPECT_EQ(state.frame(), c.frame) << c.clip << " after " << c.elapsed;
        EXPECT_NEAR(state.progress(), c.progress, 0.001) << c.clip << " after " << c.elapsed;
    }

    AnimState stepped(&set);
    stepped.play_phase("attack", 0.5);
    for (int i = 0; i < 29; ++i) stepped.step(1.0 / 60);
    EXPECT_TRUE(stepped.playing());
    stepped.step(2.0 / 60);
    EXPECT_FALSE(stepped.playing());
    EXPECT_EQ(stepped.frame(), 2);
}

TEST(AnimState, replaces_a_missing_clip_by_another) {
    FrameSet set;
    set.clips = {timed_clip("idle", {1, 1}, 8, false), timed_clip("walk", {1, 1, 1})};
    AnimState state(&set);
    state.play("lunge");
    EXPECT_EQ(state.clip(), "lunge");
    state.step(10);
    EXPECT_FALSE(state.playing()) << "a strike ends, though its donor loops";
    EXPECT_EQ(state.frame(), 2);

    FrameSet spirit;
    spirit.clips = {timed_clip("idle", {1}), timed_clip("spark", {1, 1})};
    state.wear(&spirit);
    EXPECT_EQ(state.frame(), 0) << "the other body has fewer frames";
    AnimState().step(1);  // a body without art stands still
}
