#include "game/career/bonds.hpp"

#include <algorithm>

namespace qf::bonds {

namespace {

struct Standing {
    int level = 1;
    int kills = 0;  // since that level began
};

Standing standing(const PetRecord& pet) {
    Standing now{1, pet.bond_xp};
    for (; now.level < level_cap && now.kills >= bond_kills_for_level(now.level); ++now.level)
        now.kills -= bond_kills_for_level(now.level);
    return now;
}

// Adds usable skills that aren't in the list yet, until it has `most` skills.
void add_known(std::vector<std::string>& skills, std::span<const std::string> more, std::size_t most) {
    for (const std::string& id : more)
        if (skills.size() < most && std::ranges::find(skills, id) == skills.end() && pet_skill_def(id))
            skills.push_back(id);
}

void learn_techniques(const PetRecord& pet, int level, CompanionBuildPlan& plan) {
    const auto slots = static_cast<std::size_t>(bond_skill_slots(level));
    add_known(plan.signature, pet.skills, slots);
    plan.known = plan.signature;
    const std::vector<std::string> lessons = pet.bond_lessons ? *pet.bond_lessons : lessons_of(pet);
    add_known(plan.known, std::span(lessons).first(std::min(lessons.size(), slots - 1)),
              lessons.size() + slots);
}

CompanionBuild chosen_build(const PetRecord& pet, int level, const CompanionBuildPlan& plan) {
    return {plan.known, plan.signature, pet.skill_build.value_or(std::vector<std::string>()),
            bond_skill_slots(level)};
}

}

int bond_level(const PetRecord& pet) { return standing(pet).level; }

double bond_progress(const PetRecord& pet) {
    const Standing now = standing(pet);
    return now.level < level_cap ? double(now.kills) / bond_kills_for_level(now.level) : 1;
}

std::vector<std::string> lessons_of(const PetRecord& pet) {
    if (pet.skills.empty() || pet.uid <= 0) return {};
    std::vector<std::string> lessons = companion_family(pet.chassis.family).bond_lessons;
    std::erase_if(lessons, [&](const std::string& id) {
        return std::ranges::find(pet.skills, id) != pet.skills.end() || !pet_skill_def(id);
    });
    lessons.resize(std::min(lessons.size(), max_lessons));
    return lessons;
}

CompanionBuildPlan companion_build(const PetRecord& pet) {
    CompanionBuildPlan plan;
    const int level = bond_level(pet);
    learn_techniques(pet, level, plan);
    plan.slots = chosen_build(pet, level, plan).equipped();
    for (const std::string& id : plan.slots)
        if (!id.empty()) plan.definitions.push_back(pet_skill_def(id));
    plan.effects = CompanionBuild::effects(plan.definitions);
    return plan;
}

bool select_companion_skill(PetRecord& pet, int slot, std::string_view skill) {
    CompanionBuildPlan plan;
    const int level = bond_level(pet);
    learn_techniques(pet, level, plan);
    CompanionBuild chosen = chosen_build(pet, level, plan);
    if (!chosen.select(slot, skill)) return false;
    pet.skill_build = chosen.equipped();
    return true;
}

}
