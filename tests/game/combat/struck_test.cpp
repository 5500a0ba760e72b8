#include "game/builds/hunter_build.hpp"
#include "game/combat/projectile.hpp"
#include "game/creatures/creature.hpp"
#include "game/hunter/hunter.hpp"
#include "game/stage/happenings.hpp"

#include <gtest/gtest.h>

namespace qf {
namespace {

// A blow's effect needs the place where the body was hit, before anything moves it.
TEST(Struck, is_reported_before_the_body_is_pushed) {
    Stage stage;
    auto& foe = stage.add(std::make_unique<Creature>());
    foe.teleport({10, 0});
    std::vector<Struck> told;
    const Connection heard = stage.hear<Struck>([&](const Struck& blow) { told.push_back(blow); });
    foe.take_damage({.amount = foe.max_hp / 4, .direction = {2, 0}});
    foe.take_damage({.amount = foe.max_hp, .direction = {1, 0}, .crit = true});
    ASSERT_EQ(told.size(), 2u);
    EXPECT_EQ(told[0].at, Vec2(10, 0));
    EXPECT_EQ(told[0].direction, Vec2(1, 0));
    EXPECT_NEAR(told[0].share, 0.25f, 1e-4f);
    EXPECT_FALSE(told[0].fatal);
    EXPECT_TRUE(told[1].fatal && told[1].crit);
}

// Once, and only where the hunter would have been hit.
TEST(DodgedInTime, is_reported_if_a_blow_misses_because_of_a_recent_dodge) {
    for (auto [after, ground, told] :
         {std::tuple(6, Vec2(0, 0), 1), {6, Vec2(0, 200), 0}, {40, Vec2(0, 0), 0}}) {
        const HunterBuild build;
        Stage stage;
        auto& hunter = stage.add(std::make_unique<Hunter>(build));
        int praised = 0;
        const Connection heard = stage.hear<DodgedInTime>([&](const DodgedInTime&) { ++praised; });
        stage.step();
        hunter.intent.move = {1, 0};
        hunter.intent.press(Act::dodge);
        for (int i = 0; i < after; ++i) stage.step();
        for (int i = 0; i < 2; ++i) hunter.missed_by(Footprint::circle(ground, 20));
        EXPECT_EQ(praised, told) << after << " " << ground.y;
    }
}

TEST(HostileShots, stop_at_walls_only_in_lairs) {
    struct Wall : WorldQueries {
        explicit Wall(bool in_lair) : in_lair(in_lair) {}
        bool is_walkable(Vec2 at) const override { return std::abs(at.x - 50) > 8; }
        bool air_path_clear(Vec2 from, Vec2 to) const override { return path_walkable(from, to); }
        bool walls_stop_all_shots() const override { return in_lair; }
        Vec2 random_walkable_in_ring(Vec2 center, float, float, Rng&, bool) const override { return center; }
        Vec2 spawn_point() const override { return {0, 0}; }
        const bool in_lair;
    };
    for (const bool in_lair : {false, true}) {
        const Wall wall(in_lair);
        const HunterBuild build;
        Stage stage(wall);
        auto& hunter = stage.add(std::make_unique<Hunter>(build));
        hunter.teleport({100, 0});
        auto& foe = stage.add(std::make_unique<Creature>());
        foe.teleport({-400, 0});
        auto shot = std::make_unique<Projectile>();
        shot->set_shooter(foe, false, "bolt");
        shot->velocity = {200, 0};
        stage.add(std::move(shot));
        for (int i = 0; i < 60; ++i) stage.step();
        EXPECT_EQ(hunter.hp == hunter.max_hp, in_lair);
    }
}

}
}
