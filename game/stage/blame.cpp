#include "game/stage/blame.hpp"

#include "engine/base/utf8.hpp"
#include "game/content/companion_skill.hpp"
#include "game/skills/class_tree.hpp"

namespace qf {

using lang::pick;
using lang::t;

static std::string name_of_blow(std::string_view skill) {
    if (lang::has("blow." + std::string(skill))) return std::string(lang::term("blow", skill));
    const SkillDef* learned = find_skill(base_skill_id(skill));
    return learned ? pick(learned->name) : pet_skill_name(skill);
}

// A title after the name, behind a comma, is left out.
std::string blame(const Bilingual& whose, std::string_view skill) {
    const std::string& full = pick(whose);
    const std::string_view name = std::string_view(full).substr(0, full.find(','));
    if (skill.empty()) return std::string(name);
    const std::string blow = name_of_blow(skill);
    if (!name.empty()) return t(name.ends_with('s') ? "blow_of_many" : "blow_of", name, blow);
    const std::string_view first = utf8::first(blow, 1);
    return utf8::upper(first) + blow.substr(first.size());
}

}
