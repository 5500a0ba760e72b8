#include "game/builds/hunter_build.hpp"
#include "game/combat/use_skill.hpp"
#include "game/hunter/hunter.hpp"
#include "game/items/derived_stats.hpp"
#include "game/skills/class_tree.hpp"
#include "tests/game/combat/dummy.hpp"

#include <gtest/gtest.h>

namespace qf {
namespace {

// Panels compute the damage of a skill from its stats alone.
TEST(HunterStats, a_cast_deals_the_damage_that_stats_predict) {
    using enum SkillKind;
    int struck = 0;
    for (std::string_view class_id : class_ids) {
        HunterBuild build;
        build.change().class_id = class_id;
        for (const SkillDef& skill : class_tree(class_id).nodes()) {
            if (skill.kind != melee_arc && skill.kind != cone && skill.kind != nova &&
                skill.kind != dash_strike)
                continue;
            if (skill.params.pattern == SkillPattern::crosscut) continue;  // it misses bodies in the middle
            // A leap strikes where it lands.
            const bool leaps = skill.params.pattern == SkillPattern::leap_slam;
            Stage stage;
            auto& hunter = stage.add(std::make_unique<Hunter>(build));
            auto& foe = stage.add(
                std::make_unique<Dummy>(Vec2(leaps ? skill.number(Param::dist) * tile_size : 24, 0)));
            stage.step();
            hunter.stats.crit_chance = 0;
            SkillDef sure = skill;
            sure.params[Param::crit_bonus] = 0;
            ASSERT_TRUE(use_skill(hunter, sure, foe.place)) << skill.id;
            ASSERT_FALSE(foe.hits.empty()) << skill.id;
            EXPECT_FLOAT_EQ(foe.hits[0], hunter.stats.damage_of(sure)) << skill.id;
            EXPECT_FLOAT_EQ(hunter.cooldowns.left(skill.id), hunter.stats.cooldown_of(sure)) << skill.id;
            ++struck;
        }
    }
    EXPECT_GT(struck, 40);
}

TEST(HunterStats, a_passive_gives_what_its_description_promises) {
    for (std::string_view class_id : class_ids)
        for (const SkillDef& node : class_tree(class_id).nodes()) {
            if (node.is_active() || node.cost <= 0) continue;
            HunterBuild build;
            build.change().class_id = class_id;
            const DerivedStats before = stats::compute(build),
                               promised = stats::compute(build, build.equipment(), build.attributes(), &node);
            build.change().learned_nodes.push_back(node.id);
            const DerivedStats given = stats::compute(build);
            bool any = node.attack_burn.has_value() || !node.basic_attack_attribute.empty();
            for (double DerivedStats::* value :
                 {&DerivedStats::max_hp, &DerivedStats::attack_damage, &DerivedStats::skill_damage_mult,
                  &DerivedStats::crit_chance, &DerivedStats::crit_mult, &DerivedStats::move_speed_mult,
                  &DerivedStats::attack_speed_mult, &DerivedStats::leech_pct, &DerivedStats::cdr_mult,
                  &DerivedStats::armor, &DerivedStats::resist_pct, &DerivedStats::status_resist_pct}) {
                EXPECT_DOUBLE_EQ(promised.*value, given.*value) << node.id;
                any |= given.*value != before.*value;
            }
            EXPECT_TRUE(any) << node.id << " changes nothing";
        }
}

}
}
