#include "view/signs/skill_ready_cue.hpp"

#include "game/settings/settings.hpp"

#include <gtest/gtest.h>

namespace qf {
namespace {

class SkillReadyCueTest : public testing::Test {
protected:
    ~SkillReadyCueTest() override { settings() = {}; }
    void see(std::string skill, float left_s) {
        cue.advance(0.1f);
        cue.observe(2,
                    {.skill = std::move(skill), .kind = SkillKind::nova, .left_s = left_s, .duration_s = 2});
    }
    SkillReadyCue cue;
};

TEST_F(SkillReadyCueTest, flashes_once_when_a_cooldown_ends) {
    see("gm_unravel", 0);
    EXPECT_EQ(cue.flash(2), 0) << "it was ready from the start";
    see("gm_unravel", 1);
    EXPECT_FLOAT_EQ(cue.fraction(2), 0.5f);
    EXPECT_EQ(cue.flash(2), 0);
    see("gm_unravel", 0);
    EXPECT_EQ(cue.flash(2), 1);
    for (int i = 0; i < 6; ++i) see("gm_unravel", 0);
    EXPECT_EQ(cue.flash(2), 0);
}

TEST_F(SkillReadyCueTest, does_not_flash_for_another_skill_in_the_slot) {
    see("gm_unravel", 1);
    see("gm_gloambolt", 0);
    EXPECT_EQ(cue.flash(2), 0);
    see("gm_gloambolt", 1);
    see("", 0);
    EXPECT_EQ(cue.flash(2), 0);
    see("gm_gloambolt", 1);
    cue.reset();
    see("gm_gloambolt", 0);
    EXPECT_EQ(cue.flash(2), 0) << "after a respawn";
}

TEST_F(SkillReadyCueTest, does_not_flash_late) {
    settings().display.cooldown_ready = false;
    see("gm_unravel", 1);
    see("gm_unravel", 0);
    settings().display.cooldown_ready = true;
    see("gm_unravel", 0);
    EXPECT_EQ(cue.flash(2), 0);
}

TEST_F(SkillReadyCueTest, counts_down_between_samples_but_never_to_zero) {
    constexpr float between_s = 0.05f;
    cue.observe(0, {.skill = "gm_unravel", .left_s = 2, .duration_s = 4});
    for (int i = 0; i < 2; ++i) {
        cue.advance(0.05f, between_s);
        EXPECT_FLOAT_EQ(cue.remaining_s(0), 1.95f);
    }
    cue.observe(0, {.skill = "gm_unravel", .left_s = 0.01f, .duration_s = 4});
    cue.advance(0.05f, between_s);
    EXPECT_GT(cue.remaining_s(0), 0);
}

}
}
