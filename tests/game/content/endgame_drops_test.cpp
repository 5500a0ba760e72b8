#include "game/content/endgame_drops.hpp"

#include <gtest/gtest.h>

using namespace qf;

TEST(EndgameDrops, AreFoundByWhatTheyPay) {
    ASSERT_EQ(EndgameDrops::all().size(), 3u);
    for (const EndgameDrop& drop : EndgameDrops::all()) {
        EXPECT_EQ(EndgameDrops::by_id(drop.id), &drop);
        EXPECT_EQ(EndgameDrops::in_biome(drop.biome), &drop);
        EXPECT_EQ(EndgameDrops::cosmetic(drop.cosmetic.id), &drop.cosmetic);
        EXPECT_EQ(EndgameDrops::prestige_source(drop.prestige->key, drop.gear.id), &drop);
        EXPECT_EQ(EndgameDrops::prestige_source("", drop.gear.id), nullptr);
        EXPECT_EQ(EndgameDrops::art_source(drop.boss.bundle), drop.boss.art_source);
        EXPECT_EQ(EndgameDrops::art_source(drop.escort.bundle), drop.escort.art_source);
    }
    EXPECT_EQ(EndgameDrops::in_biome("core.biome.everbloom_wilds"), nullptr);
    EXPECT_EQ(EndgameDrops::art_source("fen_boar"), "fen_boar");
}
