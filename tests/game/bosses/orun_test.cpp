#include "game/bosses/orun.hpp"
#include "tests/game/creatures/meadow.hpp"

namespace qf {
namespace {

class OrunTest : public Meadow {
protected:
    // Waits until he begins the next step of his sequence.
    std::string_view next_step(const Creature& orun) {
        finish(orun);
        while (orun.phase() != CreaturePhase::windup) steps(1);
        return orun.cast().skill->name;
    }
};

TEST_F(OrunTest, tolls_at_himself_then_at_the_hunter_then_on_both_sides) {
    Creature& orun = creature("orun", {0, 0});
    Hunter& prey = hunter({100, 0});
    orun.give_chase();
    EXPECT_EQ(next_step(orun), "toll");
    ASSERT_EQ(shown().size(), 1u);
    EXPECT_EQ(shown()[0].at, orun.place);
    prey.teleport({300, 0});  // too far away for him to start
    EXPECT_EQ(next_step(orun), "toll");
    EXPECT_EQ(shown()[0].at, prey.place);
    EXPECT_EQ(orun.place, Vec2(0, 0));
    prey.teleport({300, 90});  // the warning doesn't follow
    EXPECT_EQ(next_step(orun), "toll");
    EXPECT_EQ(prey.hp, prey.max_hp);
    const std::vector<Footprint> both = shown();
    ASSERT_EQ(both.size(), 2u);
    EXPECT_EQ((both[0].at + both[1].at) / 2.0f, prey.place);
    EXPECT_EQ(next_step(orun), "pools");
    // Both grounds touched the hunter, but hurt them only once.
    EXPECT_NEAR(prey.max_hp - prey.hp, 30 * orun.numbers.dmg_scale, 0.01f);
    for (std::string_view step : {"leap", "sweep", "ward", "toll"}) EXPECT_EQ(next_step(orun), step);
}

TEST_F(OrunTest, starts_again_for_the_next_hunter) {
    Creature& orun = creature("orun", {0, 0});
    Hunter& first = hunter({100, 0});
    orun.give_chase();
    next_step(orun), next_step(orun);
    first.leave();
    steps(2);
    EXPECT_TRUE(shown().empty());
    hunter({100, 0});
    next_step(orun);
    ASSERT_EQ(shown().size(), 1u);
    EXPECT_EQ(shown()[0].at, orun.place);
}

TEST_F(OrunTest, absorbs_the_first_blows_with_his_ward) {
    Creature& orun = creature("orun", {0, 0});
    hunter({100, 0});
    orun.give_chase();
    while (next_step(orun) != "ward") {
    }
    const float before = orun.hp, holds = 95 * orun.numbers.dmg_scale;
    orun.take_damage({.amount = holds - 5});
    EXPECT_EQ(orun.hp, before);
    orun.take_damage({.amount = 20});
    EXPECT_NEAR(before - orun.hp, 15, 0.01f);
}

}
}
