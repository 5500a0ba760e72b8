#pragma once

#include "game/content/progression.hpp"
#include "game/skills/skill_def.hpp"

#include <string>
#include <utility>

// Turns an authored skill into the one that is cast, by its reach in a hunt, the hunter's level, full
// mastery, and the one modifier that the player chose.
namespace qf {

// The change that a player may choose for each skill.
struct SkillModifier {
    Bilingual name, desc;
    float bonus = 0, cap = 0;

    FIELDS(name, desc, bonus, cap)
};

using ModifierOption = std::pair<std::string, SkillModifier>;

namespace spell_modifiers {

SkillDef for_hunt(SkillDef def);
bool supports(const SkillDef& def, std::string_view key);

// The factor by which the "cooldown" modifier shortens a cooldown, for a hunter whose cooldowns already have
// the factor `base_mult`.
double cooldown_ratio(double base_mult, const SkillModifier& modifier);

struct Choice {  // without a modifier, the key has no effect
    std::string_view key;
    const SkillModifier* modifier = nullptr;
    bool operator==(const Choice&) const = default;
};
SkillDef resolve(SkillDef def, int level, int mastery_level = progression::mastery_start, Choice choice = {},
                 double base_cdr = 1);

}

}
