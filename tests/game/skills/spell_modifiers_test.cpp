#include "game/skills/spell_modifiers.hpp"
#include "engine/records/json.hpp"
#include "game/skills/class_tree.hpp"
#include "game/skills/projectile_arcs.hpp"

#include <gtest/gtest.h>

namespace qf {
namespace {

SkillDef skill(std::string_view json) { return from_json<SkillDef>(json); }

const SkillModifier quarter{{}, {}, 0.25f, 0.4f};

TEST(SpellModifiers, radius_grows_with_the_hunter) {
    SkillDef early = skill(R"({"type": "active", "kind": "nova", "min_level": 2,
                               "params": {"radius_at_unlock": 6, "radius": 12}})");
    SkillDef late = early;
    late.min_level = 70;
    struct Case {
        const SkillDef& def;
        int level;
        float radius;
    };
    for (auto [def, level, radius] : {Case{early, 2, 6},
                                      {early, 31, 9},
                                      {early, 60, 12},
                                      {early, 90, 12},
                                      {late, 70, 6},
                                      {late, 85, 9},
                                      {late, 100, 12}})
        EXPECT_FLOAT_EQ(*spell_modifiers::resolve(def, level).params[Param::radius], radius) << level;
    SkillDef wide = spell_modifiers::resolve(early, 60, 60, {"area", &quarter});
    EXPECT_FLOAT_EQ(*wide.params[Param::radius], 12) << "a modifier never passes the full size";
}

TEST(SpellModifiers, a_legend_is_complete_at_full_mastery) {
    SkillDef meteor = skill(R"({"type": "active", "kind": "ground_burst", "min_level": 36,
        "params": {"radius": 12, "mult": 2, "impact_spacing": 6, "terrain_cast": "meteor"},
        "world_legend": {"radius": 28, "mult": 3, "max_radius": 28},
        "legendary_terrain_cast": "meteor_legend"})");
    EXPECT_EQ(spell_modifiers::resolve(meteor, 100, 60), meteor);
    EXPECT_EQ(spell_modifiers::resolve(meteor, 59, 100), meteor);
    SkillDef half = spell_modifiers::resolve(meteor, 80, 80);
    EXPECT_FLOAT_EQ(*half.params[Param::radius], 20);
    EXPECT_FLOAT_EQ(*half.params[Param::mult], 2.5f);
    EXPECT_FLOAT_EQ(*half.params[Param::impact_spacing], 10);
    EXPECT_FALSE(spell_modifiers::resolve(meteor, 99, 99).legendary_cast);
    SkillDef full = spell_modifiers::resolve(meteor, 100, 100);
    EXPECT_TRUE(full.legendary_cast);
    EXPECT_EQ(full.params.terrain_cast, "meteor_legend");
    EXPECT_FLOAT_EQ(*full.params[Param::radius], 28);
}

TEST(SpellModifiers, the_area_modifier_depends_on_the_shape) {
    struct Case {
        const char* params;
        const char* kind;
        Param key;
        float value;
    };
    for (auto [params, kind, key, value] :
         {Case{R"({"arc_deg": 100, "reach": 2})", "melee_arc", Param::arc_deg, 125},
          {R"({"arc_deg": 100, "reach": 2})", "melee_arc", Param::reach, 2},
          {R"({"arc_deg": 300})", "cone", Param::arc_deg, 360},
          {R"({"pattern": "crosscut", "arc_deg": 40})", "melee_arc", Param::cut_arc_deg, 25},
          {R"({"pattern": "line_strike", "radius": 1})", "melee_arc", Param::radius, 1.25f},
          {R"({"pattern": "fire_relay", "reach": 4, "range": 6})", "chain", Param::reach, 5},
          {R"({"pattern": "fire_relay", "reach": 4, "range": 6})", "chain", Param::range, 6},
          {R"({"range": 4})", "chain", Param::range, 5},
          {R"({"spread_deg": 20})", "projectile", Param::spread_deg, 25},
          {R"({"dist": 4})", "dash_strike", Param::radius, 1.5f},
          {R"({"pattern": "omnislash", "radius": 2, "reach": 4})", "melee_sequence", Param::radius, 2.5f}}) {
        SkillDef def =
            skill(std::string(R"({"type": "active", "kind": ")") + kind + R"(", "params": )" + params + "}");
        SkillDef wide = spell_modifiers::resolve(def, 1, 60, {"area", &quarter});
        EXPECT_FLOAT_EQ(wide.params[key].value_or(0), value) << kind << " " << params << " " << word_of(key);
    }
}

// A number that a skill leaves out has the same default for its preview, its cast and its modifiers.
TEST(SpellModifiers, the_area_modifier_also_changes_default_numbers) {
    for (auto [kind, pattern, key, usual] : {std::tuple("nova", "", Param::radius, 2.6f),
                                             {"cone", "", Param::arc_deg, 50.0f},
                                             {"chain", "", Param::range, 5.0f},
                                             {"chain", "fire_relay", Param::reach, 3.0f},
                                             {"dash_strike", "", Param::radius, 1.2f},
                                             {"dash_strike", "leap_slam", Param::radius, 0.0f}}) {
        const SkillDef def = skill(std::string(R"({"type": "active", "kind": ")") + kind +
                                   R"(", "params": {"pattern": ")" + pattern + "\"}}");
        EXPECT_EQ(def.number(key), usual) << kind << pattern;
        EXPECT_FLOAT_EQ(spell_modifiers::resolve(def, 1, 60, {"area", &quarter}).number(key), 1.25f * usual);
    }
}

TEST(SpellModifiers, each_skill_supports_only_suitable_modifiers) {
    struct Case {
        const char* def;
        bool area, critical, cooldown;
    };
    for (auto [def, area, critical, cooldown] :
         {Case{R"({"type": "active", "kind": "buff"})", false, false, true},
          {R"({"type": "active", "kind": "projectile"})", false, true, true},
          {R"({"type": "active", "kind": "projectile", "params": {"count": 2}})", true, true, true},
          {R"({"type": "active", "kind": "nova"})", true, true, true},
          {R"({"type": "passive"})", false, false, false}}) {
        EXPECT_EQ(spell_modifiers::supports(skill(def), "area"), area) << def;
        EXPECT_EQ(spell_modifiers::supports(skill(def), "critical"), critical) << def;
        EXPECT_EQ(spell_modifiers::supports(skill(def), "cooldown"), cooldown) << def;
        EXPECT_FALSE(spell_modifiers::supports(skill(def), "louder"));
    }
}

TEST(SpellModifiers, cooldown_reduction_is_capped) {
    EXPECT_NEAR(spell_modifiers::cooldown_ratio(1 / 1.3, quarter), 1.3 / 1.4, 1e-6);
    EXPECT_NEAR(spell_modifiers::cooldown_ratio(1, quarter), 1 / 1.25, 1e-6);
    EXPECT_EQ(spell_modifiers::cooldown_ratio(0.5, quarter), 1) << "already faster than the ceiling";
    EXPECT_EQ(spell_modifiers::cooldown_ratio(0, quarter), 1);
}

TEST(ProjectileArcs, mastery_changes_only_projectiles) {
    SkillDef bolt = skill(R"({"type": "active", "kind": "projectile", "params": {"count": 3}})");
    SkillDef mastered = projectile_arcs::prepare(bolt, {9, 1, 9});
    EXPECT_EQ(mastered.params[Param::mastery_forks], 4.0f);
    EXPECT_EQ(mastered.params[Param::jump_range], 3.0f);
    EXPECT_EQ(mastered.params[Param::spread_deg], 24.0f);
    EXPECT_EQ(projectile_arcs::primary_count(mastered), 9);
    EXPECT_EQ(projectile_arcs::prepare(bolt, {}), bolt);
    bolt.kind = SkillKind::nova;
    EXPECT_EQ(projectile_arcs::prepare(bolt, {1, 1, 1}), bolt);
}

TEST(ProjectileArcs, recipes_are_limited) {
    auto recipe = [](const char* modifiers) {
        return projectile_arcs::projectile_recipe(
            from_json<SkillParams>(std::string(R"({"projectile_modifiers": )") + modifiers + "}"));
    };
    EXPECT_TRUE(recipe("{}").empty());
    EXPECT_EQ(recipe(R"({"pierce": {"additional_hits": 9, "damage_loss": 2}})"),
              (ProjectileRecipe{3, 0.75f, 0, 0, 0}));
    ProjectileRecipe fork = recipe(R"({"fork": {"count": 2, "spread_deg": 180}})");
    EXPECT_EQ(fork.pierce_loss, 0.25f);
    EXPECT_NEAR(fork.fork_spread, 2.0944, 1e-4);
    EXPECT_EQ(fork.fork_scale, 0.55f);
}

}
}
