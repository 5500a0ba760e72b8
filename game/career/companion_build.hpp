#pragma once

#include "game/content/companion_skill.hpp"

#include <map>
#include <string>
#include <vector>

namespace qf {

// What the techniques at hand do for one another.
struct CompanionBuildEffects {
    std::map<std::string, float, std::less<>> damage;  // technique to factor
    float cooldown = 1;                                // of every technique
    bool operator==(const CompanionBuildEffects&) const = default;
};

// The techniques that a companion has at hand: one for each slot that its bond has opened. The player's
// choice counts as far as the companion knows it; without one the signature fills the slots.
class CompanionBuild {
public:
    using Skills = std::vector<std::string>;
    CompanionBuild(const Skills& known, const Skills& signature, const Skills& saved, int slots);

    const Skills& equipped() const { return slots_; }  // "" is an empty slot
    bool select(int slot, std::string_view skill);     // swaps places with a skill that is at hand already

    // Techniques of one element resonate, and a technique that only helps shortens every wait.
    static CompanionBuildEffects effects(std::span<const CompanionSkillDef* const> definitions);

private:
    Skills known_;
    Skills slots_;
};

}
