#pragma once

#include "game/content/progression.hpp"
#include "game/skills/skill_def.hpp"

#include <string>
#include <utility>

// What turns an authored skill into the one that is cast: its reach in a hunt, the hunter's level, full
// mastery, and the one modifier that the player chose. The given definition never changes.
namespace qf {

// The one change that a player may choose for each skill.
struct SkillModifier {
    Bilingual name, desc;
    float bonus = 0, cap = 0;

    FIELDS(name, desc, bonus, cap)
};

using ModifierOption = std::pair<std::string, SkillModifier>;

namespace spell_modifiers {

SkillDef for_hunt(SkillDef def);
bool supports(const SkillDef& def, std::string_view key);

// How much faster the "cooldown" modifier lets a skill cool for a hunter whose cooldowns already run at
// `base_mult`.
double cooldown_ratio(double base_mult, const SkillModifier& modifier);

struct Choice {  // no modifier: the key has no effect
    std::string_view key;
    const SkillModifier* modifier = nullptr;
    bool operator==(const Choice&) const = default;
};
SkillDef resolve(SkillDef def, int level, int mastery_level = progression::mastery_start, Choice choice = {},
                 double base_cdr = 1);

}

}
