#include "game/creatures/swarm_spacing.hpp"
#include "tests/game/creatures/meadow.hpp"

#include <set>

namespace qf {
namespace {

TEST(Spacing, pushes_each_body_out_of_all_others) {
    SwarmSpacing spacing;
    const std::vector<Vec2> at{{0, 0}, {10, 0}, {10, 0.001f}, {100, 0}, {90, 0}};
    const std::vector<float> radii{6, 8, 4, 3, 7};
    const auto pushes = spacing.overlaps(at, radii);
    ASSERT_EQ(pushes.size(), at.size());
    const std::vector<Vec2> expected{{-4, 0}, {4, 0}, {0, 0}, {0, 0}, {0, 0}};
    for (std::size_t i = 0; i < at.size(); ++i)
        EXPECT_NEAR(glm::distance(pushes[i], expected[i]), 0, 0.01f) << i;
    EXPECT_TRUE(spacing.overlaps(at, {radii.data(), 3}).empty());
}

class CrowdTest : public Meadow {};

// Computed for all at once, a crowd spreads as its creatures would by themselves.
TEST_F(CrowdTest, a_crowd_computed_at_once_spreads_like_single_creatures) {
    auto spread = [&](bool at_once) {
        Stage stage;
        if (at_once) stage.open(std::make_unique<CrowdSpacing>());
        stage.add(std::make_unique<Hunter>(build)).teleport({200, 0});
        for (int i = 0; i < 24; ++i) {
            auto stalker = make_creature("stalker");
            stalker->place = {i % 6 * 8, i / 6 * 8};
            stage.add(std::move(stalker)).give_chase();
        }
        for (int i = 0; i < 30; ++i) stage.step();
        float sum = 0;
        for (const Creature& one : stage.creatures)
            for (const Creature& other : stage.creatures) sum += glm::distance(one.place, other.place);
        return sum / (24 * 24);
    };
    EXPECT_NEAR(spread(true), spread(false), 1);
    EXPECT_GT(spread(true), 24);
}

TEST_F(CrowdTest, a_squad_does_not_walk_in_step) {
    hunter({2000, 0});
    std::vector<const Creature*> squad;
    for (int i = 0; i < 7; ++i) {
        Creature& one = creature("stalker", {0, 30 * i});
        one.march_to({1000, 30 * i}, 25);
        squad.push_back(&one);
    }
    auto pictures = [&] {
        std::set<int> shown;
        for (const Creature* one : squad) shown.insert(creature_look(*one)->body.anim.picture());
        return shown.size();
    };
    steps(5);
    EXPECT_EQ(pictures(), 1u);
    steps(10 * 60);
    EXPECT_GE(pictures(), 3u);
}

TEST_F(CrowdTest, walkers_find_a_way_around_obstacles) {
    struct Case {
        std::string_view what;
        std::function<bool(Vec2)> rock;
    };
    for (const Case& given : {
             Case{"a rock", [](Vec2 at) { return glm::distance(at, Vec2(50, 0)) < 22; }},
             Case{"a wall", [](Vec2 at) { return at.x > 40 && at.x < 56 && std::abs(at.y) < 60; }},
             Case{"a corner",
                  [](Vec2 at) {
                      return (at.x > 40 && at.x < 56 && std::abs(at.y) < 40) ||
                             (at.x > 0 && at.x < 56 && at.y > 40 && at.y < 56);
                  }},
         }) {
        SCOPED_TRACE(given.what);
        rock = given.rock;
        Hunter& prey = hunter({95, 0});
        Creature& stalker = creature("stalker", {10, 0});
        stalker.give_chase();
        steps(6 * 60);
        EXPECT_LT(prey.hp, prey.max_hp);
        prey.leave();
        stalker.leave();
        steps(1);
    }
}

TEST_F(CrowdTest, shooters_find_a_way_around_a_wall) {
    rock = [](Vec2 at) { return at.x > 40 && at.x < 56 && std::abs(at.y) < 60; };
    const Hunter& prey = hunter({200, 0});
    Creature& wisp = creature("wisp", {0, 0});
    wisp.give_chase();
    steps(8 * 60);
    EXPECT_LT(glm::distance(wisp.place, prey.place), 8.5f * 16);
}

// A wall disappears while a creature is walking around it.
TEST_F(CrowdTest, removed_obstacles_are_not_avoided) {
    bool stands = true;
    rock = [&](Vec2 at) { return stands && at.x > 40 && at.x < 56 && std::abs(at.y) < 200; };
    Hunter& prey = hunter({95, 0});
    Creature& stalker = creature("stalker", {10, 0});
    stalker.give_chase();
    steps(60);
    stands = false;
    prey.teleport({-130, stalker.place.y});
    steps(4 * 60);
    EXPECT_LT(prey.hp, prey.max_hp);
}

}
}
