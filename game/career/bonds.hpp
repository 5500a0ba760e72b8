#pragma once

#include "game/career/companion_build.hpp"
#include "game/career/pet_record.hpp"

// A companion's bond grows with the kills it shares. Bond levels open slots for techniques, and with each
// slot it learns a lesson of its family.
namespace qf {

// What a companion can do at its bond level.
struct CompanionBuildPlan {
    std::vector<std::string> signature, known;  // the open part of its kit; the same with the lessons learned
    std::vector<std::string> slots;             // "" for an empty slot
    std::vector<const CompanionSkillDef*> definitions;  // of the filled slots
    CompanionBuildEffects effects;
};

namespace bonds {

inline constexpr int level_cap = 10, slot_every = 3;  // bond levels
inline constexpr float power_per_level = 0.03f;       // added to health and damage
inline constexpr std::size_t max_skills = 4, max_lessons = max_skills - 1;

constexpr int bond_kills_for_level(int level) { return 6 + 2 * level; }  // to reach the next one
constexpr int bond_skill_slots(int level) { return 1 + (std::max(level, 1) - 1) / slot_every; }
constexpr int bond_slot_level(int index) { return 1 + slot_every * std::max(index, 0); }  // that opens it

int bond_level(const PetRecord& pet);
double bond_progress(const PetRecord& pet);  // to the next level, 0 to 1

std::vector<std::string> lessons_of(const PetRecord& pet);
CompanionBuildPlan companion_build(const PetRecord& pet);
bool select_companion_skill(PetRecord& pet, int slot, std::string_view skill);

}

}
