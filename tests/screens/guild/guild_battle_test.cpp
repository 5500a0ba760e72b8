#include "screens/guild/guild_battle.hpp"
#include "game/settings/settings.hpp"
#include "tests/screens/screen_test.hpp"

using namespace qf;

using GuildBattleTest = ScreenTest;

TEST_F(GuildBattleTest, the_ring_can_be_hidden) {
    ASSERT_TRUE(session.login("Mira"));
    for (const bool wanted : {true, false}) {
        settings().display.cast_indicators = wanted;
        GuildBattleScene scene(needs);
        input.actions.press("attack");
        scene.frame_step({.real_seconds = 0.04, .seconds = 0.04});
        input.actions.release_all();
        EXPECT_EQ(scene.battle().snapshot().strikes, 1);
        const auto lines = scene.state_lines();
        EXPECT_EQ(std::ranges::count(lines, wanted ? "ring shown" : "ring hidden"), 1);
    }
    settings().display.cast_indicators = true;
}

// After a long frame, the battle slows down instead of jumping ahead.
TEST_F(GuildBattleTest, catches_up_at_most_four_steps) {
    ASSERT_TRUE(session.login("Mira"));
    GuildBattleScene scene(needs);
    scene.frame_step({.real_seconds = 3, .seconds = 3});
    EXPECT_EQ(scene.battle().snapshot().ticks, 4);
}

TEST_F(GuildBattleTest, the_hunter_dies_only_once) {
    ASSERT_TRUE(session.login("Mira"));
    GuildBattleScene scene(needs);
    auto lies = [&] {
        scene.frame_step({.real_seconds = 0.1, .seconds = 0.1});
        return std::ranges::count(scene.state_lines(), "the hunter lies") == 1;
    };
    input.actions.press("move_right");
    input.actions.press("attack");
    for (int i = 0; i < 24; ++i) lies();
    input.actions.release_all();  // amid the enemy's ranks
    for (int i = 0; i < 300 && !lies();) ++i;
    EXPECT_EQ(scene.battle().snapshot().hp, 0);
    for (int i = 0; i < 10; ++i) EXPECT_TRUE(lies());
}
