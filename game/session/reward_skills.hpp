#pragma once

#include "game/skills/learning.hpp"

// Skills that no class tree holds: won from rivals, quests and dragons. The hunter's save keeps what they are
// made from, and they are made again each time it is loaded.
namespace qf {

struct RewardSkillRecord {
    std::string id;
    Bilingual name, desc;
    float damage_mult = 0, cooldown_s = 0;
    std::string element = "arcane", cast_tint;
    Status effect = Status::expose;
    std::map<Status, float> bonus_vs;
    std::vector<Status> consumes;

    std::optional<ProjectileModifiers> projectile_modifiers;  // with them it is shot, else it bursts around
    std::optional<float> speed;
    float count = 1, spread_deg = 0;
    std::string arc_mode;
    std::optional<float> arc_hops, jump_range, arc_falloff;
    std::optional<float> radius;

    bool operator==(const RewardSkillRecord&) const = default;
    static void fields(auto& field, auto& reward) {
        field("id", reward.id);
        field("name", reward.name);
        field("desc", reward.desc);
        field("damage_mult", reward.damage_mult);
        field("cooldown_s", reward.cooldown_s);
        field("element", reward.element);
        field("cast_tint", reward.cast_tint);
        field("effect", reward.effect);
        field("bonus_vs", reward.bonus_vs);
        field("consumes", reward.consumes);
        field("projectile_modifiers", reward.projectile_modifiers);
        field("speed", reward.speed);
        field("count", reward.count);
        field("spread_deg", reward.spread_deg);
        field("arc_mode", reward.arc_mode);
        field("arc_hops", reward.arc_hops);
        field("jump_range", reward.jump_range);
        field("arc_falloff", reward.arc_falloff);
        field("radius", reward.radius);
    }
};

namespace reward_skills {

bool can_be_cast(const RewardSkillRecord& reward);  // false: it lacks what a skill is made of
SkillDef skill_of(const RewardSkillRecord& reward);

enum class Slot : std::uint8_t { none, first_empty };
void learn(HunterSkills& skills, const Learner& learner, const RewardSkillRecord& reward, Slot slot);

// Puts a skill beside the tree, in place of an older one of its id.
void add(HunterSkills& skills, SkillDef def);

}

}
