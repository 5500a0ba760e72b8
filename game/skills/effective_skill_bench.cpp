#include "engine/bench/bench.hpp"
#include "game/skills/class_tree.hpp"
#include "game/skills/effective_skill.hpp"
#include "game/skills/mastery.hpp"

namespace qf {

// The cost of a slot per frame: a hunter who has learned most of a tree asks for a skill that hasn't changed.
static double ask_again() {
    const Learner learner("core.class.mage", 100);
    HunterSkills skills;
    skills.skill_points = 200;
    skills.mastery.kills = 1980;
    for (const SkillDef& node : learner.tree.nodes())
        learning::learn_node(skills, learner, node.id, node.cost);
    learning::set_skill_modifier(skills, learner, "gm_gloambolt", "critical");

    EffectiveSkills effective;
    const SkillDef& bolt = *learner.tree.find("gm_gloambolt");
    constexpr int times = 1000;
    return bench::milliseconds([&] {
               for (int i = 0; i < times; ++i) effective.get(skills, learner, bolt, 0.8);
           }) *
           1000 / times;
}

static const bench::Measure effective_skill{"effective_skill", "µs", 1, ask_again};

}
