#include "game/lairs/guard_band.hpp"

#include <gtest/gtest.h>

namespace qf {
namespace {

// A great one: the share of health that it starts with, and its full health.
struct Met {
    float left, health;
};

Met meet(std::string_view lair, int level) {
    const LairDef& def = *lair_def(lair);
    const int room = static_cast<int>(def.rooms.size()) - 1;
    const DungeonWorld world(room + 1, def.site());
    Stage stage(world);
    auto& hunter = stage.add(std::make_unique<Creature>());
    GuardBand band({stage, world, hunter, def.id, level}, def.rooms.back().bands.back(), room);
    for (int i = 0; i < 120 && band.is_breaking_out(); ++i) band.step();
    for (const Creature& guardian : stage.creatures)
        if (guardian.is_boss()) return {guardian.hp / guardian.max_hp, guardian.max_hp};
    ADD_FAILURE() << "no great one came";
    return {};
}

TEST(GuardBandTest, great_ones_are_weaker_in_the_first_lairs) {
    for (const char* lair : {"fen_bells.lair.hollow_choir", "core.lair.tomb"}) {
        SCOPED_TRACE(lair);
        const Met early = meet(lair, 20), late = meet(lair, 30);
        EXPECT_GT(late.health, 1.5f * early.health);
        EXPECT_EQ(late.left, 1);
    }
    EXPECT_LT(meet("core.lair.tomb", 20).left, 0.5f) << "long years in bonds have weakened it";
}

}
}
