#include "game/content/endgame_drops.hpp"

#include <gtest/gtest.h>

using namespace qf;

TEST(EndgameDrops, are_found_by_country_and_reward) {
    ASSERT_EQ(endgame_drops::all().size(), 3u);
    for (const EndgameDrop& drop : endgame_drops::all()) {
        EXPECT_EQ(endgame_drops::by_id(drop.id), &drop);
        EXPECT_EQ(endgame_drops::in_biome(drop.biome), &drop);
        EXPECT_EQ(endgame_drops::cosmetic(drop.cosmetic.id), &drop.cosmetic);
        EXPECT_EQ(endgame_drops::prestige_source(drop.prestige->key, drop.gear.id), &drop);
        EXPECT_EQ(endgame_drops::prestige_source("", drop.gear.id), nullptr);
        EXPECT_EQ(endgame_drops::art_source(drop.boss.bundle), drop.boss.art_source);
        EXPECT_EQ(endgame_drops::art_source(drop.escort.bundle), drop.escort.art_source);
    }
    EXPECT_EQ(endgame_drops::in_biome("core.biome.everbloom_wilds"), nullptr);
    EXPECT_EQ(endgame_drops::art_source("fen_boar"), "fen_boar");
}
