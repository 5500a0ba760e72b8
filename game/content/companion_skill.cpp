#include "game/content/companion_skill.hpp"

#include "engine/base/log.hpp"
#include "game/content/load.hpp"
#include "game/content/slug.hpp"

#include <set>

namespace qf {

// What a family lacks it has from the abyss.
static CompanionTables complete_tables() {
    auto tables = load_content<CompanionTables>("companions");
    const CompanionFamily abyss = tables.families["abyssal"];
    for (auto& [name, family] : tables.families) {
        if (family.archetype_signatures.empty()) family.archetype_signatures = abyss.archetype_signatures;
        if (family.element_signatures.empty()) family.element_signatures = abyss.element_signatures;
        if (!family.attribute_roll_range) family.attribute_roll_range = abyss.attribute_roll_range;
        if (family.bond_lessons.empty()) family.bond_lessons = abyss.bond_lessons;
    }
    return tables;
}

const CompanionTables& companion_tables() {
    static const CompanionTables tables = complete_tables();
    return tables;
}

const CompanionSkillDef* pet_skill_def(std::string_view id) {
    auto found = std::ranges::find(companion_tables().skills, id, &CompanionSkillDef::id);
    if (found != companion_tables().skills.end()) return &*found;
    static std::set<std::string, std::less<>> said;
    if (said.emplace(id).second) log::warning("Session.pet_skill_def: unknown pet skill " + std::string(id));
    return nullptr;
}

std::string pet_skill_name(std::string_view id) {
    if (const CompanionSkillDef* skill = pet_skill_def(id)) return ProtoLang::pick(skill->name);
    constexpr std::string_view prefix = "core.skill.";
    return capitalised(id.starts_with(prefix) ? id.substr(prefix.size()) : id);
}

const CompanionFamily& companion_family(std::string_view name) {
    const auto& families = companion_tables().families;
    auto family = families.find(name);
    return (family != families.end() ? family : families.find("abyssal"))->second;
}

}
