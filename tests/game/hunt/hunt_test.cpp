#include "game/hunt/hunt.hpp"
#include "game/creatures/proto_creature.hpp"
#include "tests/game/session/folder.hpp"

#include <gtest/gtest.h>

namespace qf {
namespace {

class HuntTest : public testing::Test {
protected:
    HuntTest() { session.create_hunter("Mira", {"core.class.reaver", {}, {}}); }

    std::unique_ptr<Hunt> begin(HuntPlan plan) {
        auto hunt = std::make_unique<Hunt>(session, jobs, std::move(plan));
        while (!hunt->boot()) jobs.work_for(5);
        return hunt;
    }
    static void run(Hunt& hunt, double seconds) {
        for (int i = 0; i < seconds * 60; ++i) hunt.step(Body::step_s);
    }

    TestFolder folder;
    Jobs jobs;
    Session session;
};

TEST_F(HuntTest, DeathCostsAQuarterOfTheGoldAndTheHunterRisesAtTheSpawnPoint) {
    auto hunt = begin({.seed = 5});
    ProtoPlayer& hunter = hunt->player();
    EXPECT_EQ(hunter.place, hunt->world().spawn_point());
    session.change().gold = 55;
    std::int64_t told = 0;
    auto hears = hunt->stage().hear<FieldHint>([&](const FieldHint& hint) { told = hint.amount; });

    hunter.teleport(hunter.place + Vec2(40, 0));
    hunter.take_damage({.amount = 1e6f});
    EXPECT_EQ(session.hunter().gold, 42);
    EXPECT_EQ(told, 13);
    run(*hunt, 1.9);
    EXPECT_TRUE(hunter.dead);
    run(*hunt, 0.2);
    EXPECT_FALSE(hunter.dead);
    EXPECT_EQ(hunter.place, hunt->world().spawn_point());
    EXPECT_EQ(hunter.hp, hunter.max_hp);
}

TEST_F(HuntTest, ASoloWorldIsTheSameAgainAndTheHunterStandsWhereTheyStood) {
    auto first = begin({.seed = 5, .keeps_place = true});
    first->player().teleport(
        first->world().random_walkable_in_ring(first->player().place, 200, 300, first->stage().rng));
    const Vec2 left_at = first->player().place;
    const Tile ground = first->world().tile_at(left_at + Vec2(64, 0));
    first->return_home();

    auto next = begin({.seed = 5, .resume = session.hunter().travels.hunt_resume, .keeps_place = true});
    EXPECT_EQ(next->player().place, left_at);
    EXPECT_EQ(next->world().tile_at(left_at + Vec2(64, 0)), ground);
    EXPECT_EQ(next->world().hunt_seed(), 5u);
}

TEST_F(HuntTest, AHunterWearsTheirDyeAndRidesTheMountTheyChose) {
    session.set_hunter_look({HunterDye::amber, HunterCape::none});
    auto hunt = begin({.seed = 5});
    ProtoPlayer& hunter = hunt->player();
    EXPECT_EQ(hunter.worn().trail.dye, HunterDye::amber);
    auto press = [&](Act act, double seconds) {
        hunter.intent.press(act);
        run(*hunt, seconds);
    };
    press(Act::mount, 1);
    EXPECT_FALSE(hunter.mounting.mounted());  // there is nothing to ride

    session.grant_mount(HuntMounts::new_instance(HuntMounts::eagle));  // bought during the hunt
    press(Act::mount, 0.5);
    EXPECT_FALSE(hunter.mounting.mounted());
    run(*hunt, 0.5);
    ASSERT_TRUE(hunter.mounting.flying());
    const HunterLook& look = *std::get<const HunterLook*>(hunter.look());
    EXPECT_EQ(look.mount->anim.set(), frame_set("gloam_eagle"));
    EXPECT_TRUE(look.body.anim.set()->hunter_seated);
    EXPECT_EQ(look.body.place.position, look.mount->place.position + Mounting::seat);

    auto& near = hunt->stage().add(std::make_unique<ProtoCreature>());
    near.setup_archetype("stalker");
    near.teleport(hunter.place + Vec2(30, 0));
    near.hp = near.max_hp = 1000;
    press(Act::mount_attack, 0.3);
    EXPECT_EQ(near.hp, 1000);  // it still winds up
    run(*hunt, 0.1);
    EXPECT_LT(near.hp, 1000);
    EXPECT_TRUE(hunter.mounting.mounted());

    press(Act::mount, 0.1);
    EXPECT_FALSE(hunter.mounting.mounted());
    EXPECT_FALSE(look.mount);
    EXPECT_FALSE(look.body.anim.set()->hunter_seated);
}

TEST_F(HuntTest, StalkersComeFromBeyondTheHuntersSight) {
    auto hunt = begin({.seed = 5});
    run(*hunt, 12);
    ASSERT_FALSE(hunt->stage().creatures.all().empty());
    const int kills = session.hunter().kills;
    for (ProtoCreature& creature : hunt->stage().creatures) {
        EXPECT_FALSE(hunt->player().sight.around(hunt->player().place).contains(creature.pack_anchor));
        creature.take_damage({.amount = 1e6f});
    }
    EXPECT_GT(session.hunter().kills, kills);
}

}
}
