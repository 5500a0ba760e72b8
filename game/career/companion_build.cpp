#include "game/career/companion_build.hpp"

#include <algorithm>

namespace qf {

static bool holds(const std::vector<std::string>& skills, std::string_view skill) {
    return std::ranges::find(skills, skill) != skills.end();
}

CompanionBuild::CompanionBuild(const Skills& known, const Skills& signature, const Skills& saved, int slots)
    : known_(known), slots_(static_cast<std::size_t>(slots)) {
    auto is_free = [&](const std::string& skill) { return holds(known, skill) && !holds(slots_, skill); };
    for (std::size_t slot = 0; slot < slots_.size(); ++slot) {
        if (slot < saved.size()) {
            if (is_free(saved[slot])) slots_[slot] = saved[slot];
            continue;
        }
        // A slot that opened after the player's choice gets the next skill of the kit.
        auto next = std::ranges::find_if(signature, is_free);
        if (next != signature.end()) slots_[slot] = *next;
    }
}

bool CompanionBuild::select(int slot, std::string_view skill) {
    if (slot < 0 || slot >= static_cast<int>(slots_.size()) || !holds(known_, skill)) return false;
    std::string& chosen = slots_[static_cast<std::size_t>(slot)];
    auto held = std::ranges::find(slots_, skill);
    if (held != slots_.end())
        std::swap(chosen, *held);
    else
        chosen = skill;
    return true;
}

CompanionBuildEffects CompanionBuild::effects(std::span<const CompanionSkillDef* const> definitions) {
    constexpr float resonance = 1.1f, support = 0.85f;
    auto only_helps = [](const CompanionSkillDef* def) { return def->numbers.damage_coeff <= 0; };
    CompanionBuildEffects effects;
    for (const CompanionSkillDef* def : definitions) {
        if (def->behavior == CompanionMove::buff) effects.cooldown = support;
        const bool resonates = std::ranges::any_of(definitions, [&](const CompanionSkillDef* other) {
            return other != def && !only_helps(other) && other->damage_type == def->damage_type;
        });
        if (resonates && !only_helps(def)) effects.damage[def->id] = resonance;
    }
    return effects;
}

}
