#include "tests/game/creatures/meadow.hpp"

namespace qf {
namespace {

constexpr float radius = 40;

class SidestepTest : public Meadow {
protected:
    // A star that lands 0.55 seconds after the cast.
    static void call_down(Hunter& mage, Vec2 at) {
        SkillDef star;
        star.id = "star";
        star.kind = SkillKind::ground_burst;
        star.params[Param::range] = 20;
        star.params[Param::radius] = radius / 16;
        star.params[Param::delay] = 0.55f;
        mage.ground_bursts.cast(mage, std::make_shared<const SkillDef>(star), 30, at);
    }
};

TEST_F(SidestepTest, creatures_escape_a_spell_only_from_its_edge) {
    struct Case {
        std::string_view what;
        float from_middle;
        bool staggered, hit;
    };
    for (const Case& given :
         {Case{"at the rim", radius + 2, false, false}, Case{"in the middle", 1, false, true},
          Case{"staggered", radius + 2, true, true}}) {
        SCOPED_TRACE(given.what);
        Hunter& mage = hunter({-250, 0});
        Creature& stalker = creature("stalker", {0, given.from_middle});
        if (given.staggered) stalker.apply_status(Status::stagger, 0, 2);
        call_down(mage, {0, 0});
        const Vec2 at = stalker.place;
        steps(6);  // creatures don't react so soon
        EXPECT_LT(glm::distance(stalker.place, at), 2);
        steps(26);
        EXPECT_EQ(stalker.place.y - at.y > 8, !given.hit);
        EXPECT_TRUE(!given.staggered || stalker.place == at);
        steps(4);
        EXPECT_EQ(stalker.hp < stalker.max_hp, given.hit);
        mage.leave();
        stalker.leave();
        steps(1);
    }
}

TEST_F(SidestepTest, creatures_do_not_step_from_one_spell_into_another) {
    Hunter& mage = hunter({-250, 0});
    Creature& stalker = creature("stalker", {30, 30});
    call_down(mage, {0, 0});
    call_down(mage, {30, 88});  // on the shortest way aside
    steps(36);
    EXPECT_GT(stalker.place.x, 34);
    EXPECT_EQ(stalker.hp, stalker.max_hp);
}

}
}
