#include "game/builds/hunter_build.hpp"
#include "game/combat/projectile.hpp"
#include "game/combat/use_skill.hpp"
#include "game/hunter/hunter.hpp"
#include "game/stage/happenings.hpp"
#include "tests/game/combat/dummy.hpp"

#include <gtest/gtest.h>

namespace qf {
namespace {

// Rock to the right of a line, open ground to its left.
struct Rock : WorldQueries {
    float begins = 1e9f;
    bool is_walkable(Vec2 at) const override { return at.x < begins; }
    bool air_path_clear(Vec2 from, Vec2 to) const override { return std::max(from.x, to.x) < begins; }
    Vec2 random_walkable_in_ring(Vec2 center, float, float, Rng&, bool) const override { return center; }
    Vec2 spawn_point() const override { return {0, 0}; }
};

struct ParamValue {
    Param key;
    float value;
};

class CastTest : public testing::Test {
protected:
    CastTest() : stage(rock), hunter(stage.add(std::make_unique<Hunter>(build))) {
        stage.step();
        hunter.stats.crit_chance = 0;
        hunter.stats.attack_damage = 10;
        hunter.stats.skill_mult = 1;
    }
    Dummy& dummy(Vec2 at) { return stage.add(std::make_unique<Dummy>(at)); }
    void steps(int count) {
        for (int i = 0; i < count; ++i) stage.step();
    }
    static SkillDef skill(SkillKind kind, std::initializer_list<ParamValue> numbers) {
        SkillDef skill;
        skill.id = "tried";
        skill.kind = kind;
        for (const ParamValue& number : numbers) skill.params[number.key] = number.value;
        return skill;
    }

    Rock rock;
    HunterBuild build;
    Stage stage;
    Hunter& hunter;
};

TEST_F(CastTest, only_plain_shots_may_all_hit_one_body) {
    SkillDef fan = skill(SkillKind::projectile, {{Param::count, 5}, {Param::spread_deg, 10}});
    Dummy& near = dummy({30, -10});
    use_skill(hunter, fan, near.place);
    steps(20);
    EXPECT_EQ(near.hits, std::vector<float>(5, 10));

    near.hits.clear();
    Dummy& behind = dummy({60, -10});
    fan.id = "mastered";
    fan.params[Param::mastery_volley] = 4;
    use_skill(hunter, fan, near.place);
    steps(20);
    EXPECT_EQ(near.hits, std::vector<float>{10});
    EXPECT_EQ(behind.hits, std::vector<float>{10});
}

TEST_F(CastTest, a_level_gained_by_a_blow_does_not_change_its_skill) {
    std::string cast;
    const Connection grows = stage.hear<PlaySfx>([&](const PlaySfx&) { hunter.apply_stats(); });
    const Connection hears =
        stage.hear<SlottedSpellCast>([&](const SlottedSpellCast& told) { cast = told.skill_id; });
    ASSERT_TRUE(hunter.cast_slot(class_slot, {10, 0}));
    EXPECT_EQ(cast, hunter.cast_skill_id(class_slot));
}

// Forks all start at the first body, chains each at the last one.
TEST_F(CastTest, sparks_jump_on_and_get_weaker) {
    const SkillDef bolt =
        skill(SkillKind::projectile,
              {{Param::mastery_forks, 2}, {Param::mastery_chains, 2}, {Param::jump_range, 3}});
    dummy({30, -10});
    std::vector<Dummy*> others;
    for (Vec2 at : {Vec2(40, -10), Vec2(50, -10), Vec2(62, -10), Vec2(90, -10), Vec2(130, -10)})
        others.push_back(&dummy(at));
    std::size_t ends = 0;
    Connection sparks = stage.hear<SparkLinks>([&](const SparkLinks& links) { ends += links.ends.size(); });
    use_skill(hunter, bolt, {30, -10});
    steps(60);
    const std::vector<std::vector<float>> expected{{5.5f}, {5.5f}, {5.5f}, {5.5f * 0.55f}, {}};
    for (std::size_t i = 0; i < others.size(); ++i) EXPECT_EQ(others[i]->hits, expected[i]) << i;
    EXPECT_EQ(ends, 8u);
}

TEST_F(CastTest, a_cast_splinters_at_most_four_times) {
    SkillDef spear = skill(SkillKind::projectile, {});
    spear.params.projectile_modifiers = ProjectileModifiers{.pierce = ProjectileModifiers::Pierce{1},
                                                            .fork = ProjectileModifiers::Fork{3, 60, 0.3f}};
    Dummy& first = dummy({30, -10});
    Dummy& second = dummy({70, -10});
    use_skill(hunter, spear, first.place);
    std::size_t most = 0;
    for (int i = 0; i < 40; ++i) {
        stage.step();
        most = std::max(most, stage.friendly_shots.all().size());
    }
    EXPECT_EQ(most, 4u);  // three splinters and the spear, then four splinters
    EXPECT_EQ(first.hits, std::vector<float>{10});
    ASSERT_EQ(second.hits.size(), 1u);
}

TEST_F(CastTest, shots_stop_at_rock_but_hit_bodies_before_it) {
    rock.begins = 80;
    int sounds = 0, marks = 0;
    Connection sound =
        stage.hear<PlaySfx>([&](const PlaySfx& sfx) { sounds += sfx.sound == Sfx::step_stone; });
    Connection mark = stage.hear<ImpactPop>([&](const ImpactPop& pop) {
        ++marks;
        EXPECT_NEAR(pop.at.x, 80, 1);
    });
    Dummy& beyond = dummy({100, -10});
    SkillDef bolt = skill(SkillKind::projectile, {});
    use_skill(hunter, bolt, beyond.place);
    steps(60);
    EXPECT_TRUE(beyond.hits.empty());
    EXPECT_EQ(sounds, 1);
    EXPECT_EQ(marks, 1);

    mark = {};
    Dummy& before = dummy({74, -10});
    bolt.id = "again";
    use_skill(hunter, bolt, beyond.place);
    steps(60);
    EXPECT_EQ(before.hits.size(), 1u);
    EXPECT_EQ(sounds, 1);
}

TEST_F(CastTest, a_combo_strikes_three_times_but_not_through_rock) {
    SkillDef combo = skill(SkillKind::melee_sequence, {{Param::reach, 3},
                                                       {Param::radius, 2},
                                                       {Param::arc_deg, 120},
                                                       {Param::impact_interval, 0.3f},
                                                       {Param::finish_mult, 2}});
    combo.params.pattern = SkillPattern::runic_combo;
    combo.applies = {Status::stagger};
    Dummy& foe = dummy({28, 0});
    Dummy& in_rock = dummy({38, 0});
    rock.begins = 34;
    ASSERT_TRUE(use_skill(hunter, combo, foe.place));
    EXPECT_EQ(foe.hits, std::vector<float>{10});
    EXPECT_TRUE(foe.has_status(Status::bleed));
    EXPECT_FALSE(foe.has_status(Status::stagger));
    combo.id = "another";
    EXPECT_FALSE(use_skill(hunter, combo, foe.place));
    std::vector<int> when;
    for (int step = 1; step <= 60; ++step) {
        const std::size_t before = foe.hits.size();
        stage.step();
        if (foe.hits.size() > before) when.push_back(step);
    }
    EXPECT_EQ(when, (std::vector<int>{18, 36}));
    EXPECT_EQ(foe.hits.back(), 20);
    EXPECT_TRUE(in_rock.hits.empty());
}

TEST_F(CastTest, creatures_are_warned_of_ground_spells_until_they_land) {
    const SkillDef shower = skill(SkillKind::ground_burst, {{Param::range, 10},
                                                            {Param::radius, 1},
                                                            {Param::delay, 0.4f},
                                                            {Param::count, 3},
                                                            {Param::impact_spacing, 2},
                                                            {Param::impact_interval, 0.3f}});
    ASSERT_TRUE(use_skill(hunter, shower, {160, 0}));
    hunter.teleport({-50, 0});
    std::vector<SpellWarning> warnings;
    for (const GroundBurst& burst : hunter.ground_bursts.pending()) warnings.push_back(burst.warning);
    ASSERT_EQ(warnings.size(), 3u);
    EXPECT_EQ(warnings[0].point, Vec2(160, 0));
    EXPECT_EQ(warnings[1].point, Vec2(160, 32));
    EXPECT_EQ(warnings[2].origin, Vec2(0, 0));
    EXPECT_FLOAT_EQ(warnings[2].duration, 1);
    steps(24);
    EXPECT_FALSE(warnings[0].is_pending(stage));
    EXPECT_TRUE(warnings[1].is_pending(stage));
    hunter.leave();
    steps(1);
    EXPECT_FALSE(warnings[1].is_pending(stage));
}

// A skill that is learned late has a look of its own, a plain one is a star. Both show their windup and their
// impact in the skill's guise.
TEST_F(CastTest, ground_spells_show_when_they_start_and_land) {
    std::vector<std::string> seen;
    const auto advanced = stage.hear<AdvancedCast>([&](const AdvancedCast& told) {
        seen.push_back(std::string(word_of(told.shape)) + " " + std::string(word_of(told.guise)) +
                       (told.lands ? " lands" : ""));
    });
    const auto stars = stage.hear<Starfall>([&](const Starfall& told) {
        seen.push_back(std::string(word_of(told.moment)) + " " + std::string(word_of(told.guise)));
    });
    SkillDef late =
        skill(SkillKind::ground_burst, {{Param::range, 10}, {Param::radius, 1}, {Param::delay, 0.2f}});
    late.params.cast_style = Guise::moon, late.params.advanced_fx = CastMotif::crown;
    SkillDef plain = late;
    plain.id = "plain", plain.params.cast_style = Guise::none, plain.params.advanced_fx.reset();
    ASSERT_TRUE(use_skill(hunter, late, {60, 0}));
    steps(20);
    ASSERT_TRUE(use_skill(hunter, plain, {60, 0}));
    steps(20);
    EXPECT_EQ(seen, (std::vector<std::string>{"charge moon lands", "disk moon lands", "armed none",
                                              "descent none", "impact none"}));
}

// For each shape of a blow, a body just inside its area and one just outside.
TEST_F(CastTest, a_blow_hits_exactly_the_area_shown) {
    struct Case {
        std::string_view what;
        SkillKind kind;
        std::optional<SkillPattern> pattern;
        std::vector<ParamValue> numbers;
        Vec2 inside, outside;  // of bodies 6 pixels wide
    };
    const Case cases[] = {
        {"corridor",
         SkillKind::melee_arc,
         SkillPattern::line_strike,
         {{Param::reach, 4}, {Param::radius, 1}},
         {85, 0},
         {40, 23}},
        {"crosscut",
         SkillKind::melee_arc,
         SkillPattern::crosscut,
         {{Param::reach, 4}, {Param::arc_deg, 90}},
         {40, 40},
         {60, 0}},
        {"nova", SkillKind::nova, {}, {{Param::radius, 2}}, {0, 37}, {0, 39}},
        {"leap",
         SkillKind::dash_strike,
         SkillPattern::leap_slam,
         {{Param::dist, 5}, {Param::radius, 1}},
         {80, 21},
         {40, 0}},
        {"dash", SkillKind::dash_strike, {}, {{Param::dist, 5}, {Param::radius, 1}}, {40, 21}, {40, 23}},
    };
    for (const Case& tried : cases) {
        hunter.teleport({0, 0});
        Dummy& inside = dummy(tried.inside);
        Dummy& outside = dummy(tried.outside);
        SkillDef blow = skill(tried.kind, {});
        blow.id = tried.what;
        blow.params.pattern = tried.pattern;
        for (const ParamValue& number : tried.numbers) blow.params[number.key] = number.value;
        EXPECT_TRUE(use_skill(hunter, blow, {100, 0})) << tried.what;
        EXPECT_EQ(inside.hits.size(), 1u) << tried.what;
        EXPECT_TRUE(outside.hits.empty()) << tried.what;
        inside.leave();
        outside.leave();
        steps(1);
    }
}

}
}
