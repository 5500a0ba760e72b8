#pragma once

#include "game/content/companion_skill.hpp"

#include <map>
#include <string>
#include <vector>

namespace qf {

// How equipped techniques improve one another.
struct CompanionBuildEffects {
    std::map<std::string, float, std::less<>> damage;  // technique to damage factor
    float cooldown = 1;                                // factor for every technique
    bool operator==(const CompanionBuildEffects&) const = default;
};

// The techniques that a companion has equipped: one for each slot that its bond has opened. The player's
// choice counts if the companion knows the technique; without a choice, its signature kit fills the slots.
class CompanionBuild {
public:
    using Skills = std::vector<std::string>;
    CompanionBuild(const Skills& known, const Skills& signature, const Skills& saved, int slots);

    const Skills& equipped() const { return slots_; }  // "" for an empty slot
    bool select(int slot, std::string_view skill);     // swaps slots with a skill that is already equipped

    // Techniques of the same damage type strengthen each other. A buff shortens all cooldowns.
    static CompanionBuildEffects effects(std::span<const CompanionSkillDef* const> definitions);

private:
    Skills known_;
    Skills slots_;
};

}
