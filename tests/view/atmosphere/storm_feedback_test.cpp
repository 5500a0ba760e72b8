#include "view/atmosphere/storm_feedback.hpp"

#include "engine/base/clock.hpp"
#include "game/settings/settings.hpp"

#include <gtest/gtest.h>

namespace qf {
namespace {

constexpr Rect seen{{0, 0}, {640, 360}};
constexpr Vec2 middle{320, 180};

struct Pad : Display {
    void rumble(float, float strong, double) override { felt.push_back(strong); }
    std::vector<float> felt;
};

class StormFeedbackTest : public testing::Test {
protected:
    ~StormFeedbackTest() override { settings() = {}; }

    clock::Frozen now{10};
    Pad pad;
    StormFeedback storms{pad};
};

TEST_F(StormFeedbackTest, is_stronger_for_near_strikes) {
    struct Case {
        Vec2 at;
        float gain;
    };
    for (auto [at, gain] : {Case{middle, 1}, {middle + Vec2(129, 0), 0.5f}, {middle + Vec2(0, 228), 0}}) {
        StormFeedback storm(pad);
        pad.felt = {0};
        storm.impact(at, 30, seen);
        EXPECT_NEAR(pad.felt.back(), 0.78f * gain, 1e-3f);
        EXPECT_NEAR(glm::length(storm.sample(0, 1)), 8 * gain, 1e-3f);
    }
}

TEST_F(StormFeedbackTest, the_view_swings_and_comes_to_rest) {
    storms.impact(middle, 30, seen);
    EXPECT_EQ(storms.sample(0, 1), Vec2(0, -8));
    EXPECT_EQ(storms.sample(0.38f, 0.5f), Vec2(0, -16));
    EXPECT_EQ(storms.sample(0.1f, 1), Vec2(0));
}

TEST_F(StormFeedbackTest, a_weaker_strike_does_not_replace_a_new_jolt) {
    storms.impact(middle, 30, seen);
    now.advance(0.1);
    storms.impact(middle + Vec2(129, 0), 30, seen);
    EXPECT_EQ(storms.sample(0, 1), Vec2(0, -8));
    EXPECT_EQ(pad.felt.size(), 1u);
    now.advance(0.14);
    storms.impact(middle, 30, seen);
    EXPECT_EQ(pad.felt.size(), 2u);
}

TEST_F(StormFeedbackTest, jolts_and_vibration_can_be_disabled_separately) {
    settings().display.screen_shake = false;
    storms.impact(middle, 30, seen);
    EXPECT_EQ(storms.sample(0, 1), Vec2(0));
    EXPECT_EQ(pad.felt.size(), 1u);
    settings().display = {.vibration = false};
    now.advance(1);
    storms.impact(middle, 30, seen);
    EXPECT_EQ(storms.sample(0, 1), Vec2(0, -8));
    EXPECT_EQ(pad.felt.size(), 1u);
}

}
}
