#include "game/skills/effective_skill.hpp"

#include "game/skills/class_tree.hpp"
#include "game/skills/mastery.hpp"
#include "game/skills/projectile_arcs.hpp"

#include <algorithm>

namespace qf {

SkillDef skill_as_cast(const SkillDef& def, const CastContext& context) {
    return spell_modifiers::resolve(projectile_arcs::prepare(def, context.projectiles), context.level,
                                    context.mastery_level, context.choice, context.cdr_mult);
}

namespace learning {

std::vector<const ModifierOption*> skill_modifier_options(const HunterSkills& skills, const Learner& learner,
                                                          std::string_view id) {
    const SkillDef* def = skill_def(skills, learner, id);
    if (!def || !node_learned(skills, learner, id)) return {};
    const SkillDef prepared = projectile_arcs::prepare(*def, mastery::projectiles(skills, learner));
    std::vector<const ModifierOption*> options;
    for (const ModifierOption& option : skill_tables().skill_modifiers)
        if (spell_modifiers::supports(prepared, option.first)) options.push_back(&option);
    return options;
}

std::string_view skill_modifier(const HunterSkills& skills, std::string_view id) {
    for (const auto& [skill, key] : skills.skill_modifiers)
        if (skill == id) return key;
    return {};
}

bool set_skill_modifier(HunterSkills& skills, const Learner& learner, std::string_view id,
                        std::string_view key) {
    const SkillDef* def = skill_def(skills, learner, id);
    if (!def || !def->is_active() || !node_learned(skills, learner, id)) return false;
    if (!key.empty()) {
        auto options = skill_modifier_options(skills, learner, id);
        if (std::ranges::none_of(options, [&](const ModifierOption* option) { return option->first == key; }))
            return false;
    }
    std::erase_if(skills.skill_modifiers, [&](const auto& choice) { return choice.first == id; });
    if (!key.empty()) skills.skill_modifiers.emplace_back(id, key);
    return true;
}

// The modifier chosen for a skill, if the skill is learned.
static spell_modifiers::Choice active_choice(const HunterSkills& skills, const Learner& learner,
                                             std::string_view id) {
    const std::string_view key = skill_modifier(skills, id);
    if (key.empty() || !node_learned(skills, learner, id)) return {};
    const ModifierOption* option = skill_tables().find_modifier(key);
    return option ? spell_modifiers::Choice{option->first, &option->second} : spell_modifiers::Choice{};
}

CastContext cast_context(const HunterSkills& skills, const Learner& learner, std::string_view id,
                         double cdr_mult) {
    return {learner.level, mastery::level(skills, learner.level), active_choice(skills, learner, id),
            mastery::projectiles(skills, learner), cdr_mult};
}

double skill_cooldown(const HunterSkills& skills, const Learner& learner, const SkillDef& def,
                      double cdr_mult) {
    const spell_modifiers::Choice choice = active_choice(skills, learner, def.id);
    const double cooldown = def.number(Param::cd) * cdr_mult;
    return choice.key == "cooldown" ? cooldown * spell_modifiers::cooldown_ratio(cdr_mult, *choice.modifier)
                                    : cooldown;
}

}

SkillRef EffectiveSkills::get(const SkillDef& def, const CastContext& context) {
    auto found = cache_.find(def.id);
    if (found != cache_.end() && found->second.context == context && found->second.def == def)
        return found->second.skill;
    auto skill = std::make_shared<const SkillDef>(skill_as_cast(def, context));
    cache_.insert_or_assign(def.id, Entry{def, context, skill});
    return skill;
}

}
