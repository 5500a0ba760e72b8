#pragma once

#include "game/skills/learning.hpp"
#include "game/skills/spell_modifiers.hpp"

#include <unordered_map>

// A hunter's skills as they are cast: scaled by level and mastery, and changed by their modifiers.
namespace qf {

// Everything besides the authored definition that decides how a skill is cast.
struct CastContext {
    int level = 1, mastery_level = progression::mastery_start;
    spell_modifiers::Choice choice;
    ProjectileMastery projectiles;
    double cdr_mult = 1;
    bool operator==(const CastContext&) const = default;
};
SkillDef skill_as_cast(const SkillDef& def, const CastContext& context);

namespace learning {

std::vector<const ModifierOption*> skill_modifier_options(const HunterSkills& skills, const Learner& learner,
                                                          std::string_view id);
std::string_view skill_modifier(const HunterSkills& skills, std::string_view id);  // "" if none is chosen
bool set_skill_modifier(HunterSkills& skills, const Learner& learner, std::string_view id,
                        std::string_view key);

CastContext cast_context(const HunterSkills& skills, const Learner& learner, std::string_view id,
                         double cdr_mult);
double skill_cooldown(const HunterSkills& skills, const Learner& learner, const SkillDef& def,
                      double cdr_mult);

}

// Caches skills until something that they depend on changes: casts and aiming previews ask in every frame.
class EffectiveSkills {
public:
    SkillRef get(const SkillDef& def, const CastContext& context);
    SkillRef get(const HunterSkills& skills, const Learner& learner, const SkillDef& def, double cdr_mult) {
        return get(def, learning::cast_context(skills, learner, def.id, cdr_mult));
    }

private:
    struct Entry {
        SkillDef def;
        CastContext context;
        SkillRef skill;
    };
    std::unordered_map<std::string, Entry> cache_;
};

}
