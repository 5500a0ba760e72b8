#pragma once

#include "game/career/hunter_state.hpp"

// Learned skills rewritten with a rune and a spirit essence: they get another colour, one more status and a
// little more power. The variant exists beside its base skill, and shares its slot and cooldown.
namespace qf {

struct AlchemyRecipe {
    std::string id;
    Bilingual name, desc;          // put before the skill's own name, and after its description
    std::vector<SkillKind> kinds;  // the kinds of skills it works on
    std::string rune;
    Status status = Status::expose;  // that the variant also applies
    std::string tint;
    Element element = Element::none;  // none: the skill's own
    bool sky_strike = false;
    ParamNumbers params_add;

    FIELDS(id, name, desc, kinds, rune, status, tint, element, sky_strike, params_add)
};

struct AlchemyTable {  // skill_alchemy.json
    std::vector<AlchemyRecipe> recipes;
    FIELDS(recipes)
};

namespace alchemy {

std::span<const AlchemyRecipe> recipes();
const AlchemyRecipe* recipe(std::string_view id);
bool works_on(const AlchemyRecipe& recipe, const SkillDef& base);
std::string variant_id(const SkillDef& base, const AlchemyRecipe& recipe);
SkillDef variant(const SkillDef& base, const AlchemyRecipe& recipe);

// The skills of a class that the recipe works on, and those that a hunter has learned.
std::vector<const SkillDef*> techniques(std::string_view class_id, const AlchemyRecipe& recipe);
std::vector<const SkillDef*> alchemy_candidates(const HunterState& hunter, const AlchemyRecipe& recipe);

struct Reagents {
    std::int64_t rune = 0, essence = 0;  // uids of items in the bag; 0: missing
    explicit operator bool() const { return rune != 0 && essence != 0; }
};
Reagents alchemy_reagents(const HunterState& hunter, const AlchemyRecipe& recipe);

bool inscribe_alchemical_skill(HunterState& hunter, std::string_view base_id, std::string_view recipe_id);
void restore(HunterSkills& skills, const Learner& learner);  // recreates the variants of a loaded hunter

}

}
