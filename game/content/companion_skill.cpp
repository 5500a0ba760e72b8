#include "game/content/companion_skill.hpp"

#include "game/content/load.hpp"
#include "game/content/slug.hpp"

#include <set>

namespace qf {

const CompanionTables& companion_tables() {
    static const CompanionTables tables = load_content<CompanionTables>("companions");
    return tables;
}

const CompanionSkillDef* companion_skill(std::string_view id) {
    auto found = std::ranges::find(companion_tables().skills, id, &CompanionSkillDef::id);
    if (found != companion_tables().skills.end()) return &*found;
    static std::set<std::string, std::less<>> said;
    if (said.emplace(id).second) log::warning("Session.pet_skill_def: unknown pet skill " + std::string(id));
    return nullptr;
}

std::string companion_skill_name(std::string_view id) {
    if (const CompanionSkillDef* skill = companion_skill(id)) return ProtoLang::pick(skill->name);
    constexpr std::string_view prefix = "core.skill.";
    return capitalised(id.starts_with(prefix) ? id.substr(prefix.size()) : id);
}

const CompanionFamily& companion_family(std::string_view name) {
    static const CompanionFamily nothing;
    const auto& families = companion_tables().families;
    auto family = families.find(name);
    if (family == families.end()) family = families.find("abyssal");
    return family == families.end() ? nothing : family->second;
}

}
