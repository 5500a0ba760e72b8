#pragma once

#include "game/skills/learning.hpp"
#include "game/skills/spell_modifiers.hpp"

#include <unordered_map>

// A hunter's skills as they are cast: grown with level and mastery, and changed by the modifier chosen for each.
namespace qf {

namespace learning {

using ModifierOption = std::pair<std::string, SkillModifier>;
std::vector<const ModifierOption*> skill_modifier_options(const HunterSkills& skills, const Learner& learner,
                                                          std::string_view id);
std::string_view skill_modifier(const HunterSkills& skills, std::string_view id);  // "" when none is chosen
bool set_skill_modifier(HunterSkills& skills, const Learner& learner, std::string_view id, std::string_view key);

SkillDef effective_skill_def(const HunterSkills& skills, const Learner& learner, const SkillDef& def, double cdr_mult);
double skill_cooldown(const HunterSkills& skills, const Learner& learner, const SkillDef& def, double cdr_mult);

}

// Keeps the answers for as long as nothing that they depend on changes: casts and aiming previews ask in every frame.
class EffectiveSkills {
public:
    SkillRef get(const HunterSkills& skills, const Learner& learner, const SkillDef& def, double cdr_mult);

private:
    struct Causes {
        SkillDef def;
        int level, mastery_kills;
        double cdr_mult;
        SpellModifiers::Choice choice;
        ProjectileMastery projectiles;
    };
    struct Answer { Causes causes;  SkillRef skill; };
    std::unordered_map<std::string, Answer> answers_;
};

}
