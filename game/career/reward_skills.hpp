#pragma once

#include "game/skills/learning.hpp"

// Skills outside the class trees: rewards from rivals, quests and dragons. Saves only store that the hunter
// has earned them, or their record if no table has it; the skills are created from that after loading.
namespace qf {

struct RewardSkillRecord {
    std::string id;
    Bilingual name, desc;
    float damage_mult = 0, cooldown_s = 0;
    Element element = Element::arcane;
    std::string cast_tint;
    Status effect = Status::expose;
    std::map<Status, float> bonus_vs;
    std::vector<Status> consumes;

    std::optional<ProjectileModifiers> projectile_modifiers;  // a projectile if set, else a burst
    std::optional<float> speed;
    float count = 1, spread_deg = 0;
    std::string arc_mode;
    std::optional<float> arc_hops, jump_range, arc_falloff;
    std::optional<float> radius;

    bool operator==(const RewardSkillRecord&) const = default;
    FIELDS(id, name, desc, damage_mult, cooldown_s, element, cast_tint, effect, bonus_vs, consumes,
           projectile_modifiers, speed, count, spread_deg, arc_mode, arc_hops, jump_range, arc_falloff,
           radius)
};

namespace reward_skills {

bool can_be_cast(const RewardSkillRecord& reward);  // false if the record lacks necessary values
SkillDef skill_of(const RewardSkillRecord& reward);

enum class Slot : std::uint8_t { none, first_empty };
void learn(HunterSkills& skills, const Learner& learner, const RewardSkillRecord& reward, Slot slot);

// Adds a skill outside the tree, replacing an older one with the same id.
void add(HunterSkills& skills, SkillDef def);

}

}
