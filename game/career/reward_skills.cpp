/*
 * Turns reward records into skill definitions and gives them to a hunter. learn() builds the
 * definition, adds or replaces it, lists its id once among the learned nodes and, if asked,
 * assigns a slot. It doesn't check the record, so callers use can_be_cast() first where values may
 * be missing.
 */
#include "game/career/reward_skills.hpp"

#include <algorithm>

namespace qf::reward_skills {

bool can_be_cast(const RewardSkillRecord& reward) {
    // A projectile needs a speed and a burst a radius; a missing value counts as 0. A projectile
    // with a radius but no speed can't be cast.
    const bool strikes =
        reward.projectile_modifiers ? reward.speed.value_or(0) > 0 : reward.radius.value_or(0) > 0;
    return !reward.id.empty() && !reward.name.en.empty() && reward.damage_mult > 0 && strikes;
}

SkillDef skill_of(const RewardSkillRecord& reward) {
    SkillDef def;
    def.id = reward.id;
    def.name = reward.name;
    def.desc = reward.desc;
    def.type = SkillType::active;
    def.kind = reward.projectile_modifiers ? SkillKind::projectile : SkillKind::nova;
    def.applies = {reward.effect};
    def.bonus_vs = reward.bonus_vs;
    def.consumes = reward.consumes;
    def.params.element = reward.element;
    def.params.cast_tint = reward.cast_tint;
    def.params[Param::mult] = reward.damage_mult;
    def.params[Param::cd] = reward.cooldown_s;
    // A burst ends here, so projectile values in its record have no effect.
    if (def.kind == SkillKind::nova) {
        def.params[Param::radius] = reward.radius;
        return def;
    }
    def.params.projectile_modifiers = reward.projectile_modifiers;
    def.params.arc_mode = reward.arc_mode;
    def.params[Param::arc_hops] = reward.arc_hops;
    def.params[Param::jump_range] = reward.jump_range;
    def.params[Param::arc_falloff] = reward.arc_falloff;
    def.params[Param::speed] = reward.speed;
    def.params[Param::count] = reward.count;
    def.params[Param::spread_deg] = reward.spread_deg;
    return def;
}

void add(HunterSkills& skills, SkillDef def) {
    auto added = std::make_shared<const SkillDef>(std::move(def));
    for (SkillRef& held : skills.reward_skills)
        if (held->id == added->id) {
            // Replaced in place, so the skill keeps its position and its id stays unique in the
            // list.
            held = std::move(added);
            return;
        }
    skills.reward_skills.push_back(std::move(added));
}

void learn(HunterSkills& skills, const Learner& learner, const RewardSkillRecord& reward, Slot slot) {
    add(skills, skill_of(reward));
    if (std::ranges::find(skills.learned_nodes, reward.id) == skills.learned_nodes.end())
        skills.learned_nodes.push_back(reward.id);

    // Empty slots hold "": in a loadout of "a", "", "b" the skill goes to index 1. If no slot is
    // empty, it is still learned but not assigned.
    auto empty = std::ranges::find(skills.skill_loadout, "");
    if (slot == Slot::first_empty && empty != skills.skill_loadout.end())
        learning::assign_skill(skills, learner, static_cast<int>(empty - skills.skill_loadout.begin()),
                               reward.id);
}

}
