#include "game/encounters/elemental_terrain.hpp"

#include "game/world/dungeon_world.hpp"
#include "tests/game/combat/dummy.hpp"

#include <gtest/gtest.h>

#include <limits>

namespace qf {
namespace {

// A cave with one loose rock in it.
struct Cave : DungeonWorld {
    Cave() : DungeonWorld(3), middle(dungeon_stage_anchor(1)), rock(middle + Vec2(12, 0)) {}
    std::vector<Vec2> terrain_rocks(Vec2 at, float radius) const override {
        return !lifted && glm::distance(at, rock) < radius ? std::vector{rock} : std::vector<Vec2>();
    }
    void lift_terrain_rock(Vec2) override { lifted = true; }

    Vec2 middle, rock;
    bool lifted = false;
};

class ElementalTerrainTest : public testing::Test {
protected:
    ElementalTerrainTest() {
        stage.open(std::make_unique<ElementalTerrain>(cave, ElementalTerrain::Sky::none));
    }

    Dummy& stand(Vec2 at) { return stage.add(std::make_unique<Dummy>(at)); }
    void cast(std::string_view id, float radius, float damage = 100, Vec2 aside = {0, 0}) {
        const Vec2 at = cave.middle + aside;
        stage.interact_terrain({id, {&at, 1}, radius, damage});
    }
    void wait(float seconds) {
        for (int i = 0; i < seconds * 60; ++i) stage.step();
    }

    Cave cave;
    Stage stage{cave};
};

TEST_F(ElementalTerrainTest, BurningGroundHurtsFoesAloneAndIsGoneInTheEnd) {
    Dummy &inside = stand(cave.middle), &outside = stand(cave.middle + Vec2(60, 0));
    Dummy& friendly = stage.add([&] {
        auto friendly = std::make_unique<Dummy>(cave.middle);
        friendly->side = Side::hunters;
        return friendly;
    }());
    cast("meteor", 18);
    EXPECT_TRUE(inside.hits.empty()) << "it has only just been lit";
    wait(0.6f);
    EXPECT_FALSE(inside.hits.empty());
    EXPECT_TRUE(outside.hits.empty());
    EXPECT_TRUE(friendly.hits.empty());
    ASSERT_TRUE(stage.shown<ElementalSurfaces>());
    EXPECT_EQ(stage.shown<ElementalSurfaces>()->fires.size(), 1u);
    wait(20);
    EXPECT_FALSE(stage.shown<ElementalSurfaces>());
}

TEST_F(ElementalTerrainTest, AWhirlwindLiftsARockOnce) {
    Dummy& beside = stand(cave.rock + Vec2(0, 20));
    cast("lightning", 40, 0);
    EXPECT_FALSE(cave.lifted);
    cast("tornado", 28);
    EXPECT_TRUE(cave.lifted);
    EXPECT_EQ(beside.hits.size(), 1u);
    wait(0.1f);
    ASSERT_TRUE(stage.shown<ElementalSurfaces>());
    EXPECT_EQ(stage.shown<ElementalSurfaces>()->vortices.size(), 1u);
}

TEST_F(ElementalTerrainTest, WhatIsNoPlaceOrNoBlowChangesNothing) {
    constexpr float endless = std::numeric_limits<float>::infinity(),
                    no_number = std::numeric_limits<float>::quiet_NaN();
    cast("meteor", 18, 100, {endless, 0});
    cast("meteor", 18, -1);
    cast("meteor", no_number);
    cast("meteor", -1);
    stage.interact_terrain({"meteor", {}, 18, 100});
    wait(0.1f);
    EXPECT_FALSE(stage.shown<ElementalSurfaces>());
}

}
}
