#include "game/career/alchemy.hpp"

#include "game/content/load.hpp"
#include "game/items/item_tables.hpp"
#include "game/skills/class_tree.hpp"

#include <algorithm>

namespace qf::alchemy {

std::span<const AlchemyRecipe> recipes() {
    static const AlchemyTable table = load_content<AlchemyTable>("skill_alchemy");
    return table.recipes;
}

const AlchemyRecipe* recipe(std::string_view id) {
    auto found = std::ranges::find(recipes(), id, &AlchemyRecipe::id);
    return found == recipes().end() ? nullptr : &*found;
}

static bool has_matching_kind(const AlchemyRecipe& recipe, const SkillDef& base) {
    return base.advanced_route.empty() && std::ranges::find(recipe.kinds, base.kind) != recipe.kinds.end();
}

static bool raises_a_number(const AlchemyRecipe& recipe, const SkillDef& base) {
    for (std::size_t i = 0; i < words<Param>.size(); ++i)
        if (const auto key = static_cast<Param>(i); recipe.params_add[key] && base.params[key]) return true;
    return false;
}

// A skill that consumes a status can't get a variant that applies the same one. One that applies it already
// must gain something else.
bool works_on(const AlchemyRecipe& recipe, const SkillDef& base) {
    auto has_it = [&](const std::vector<Status>& statuses) {
        return std::ranges::find(statuses, recipe.status) != statuses.end();
    };
    return has_matching_kind(recipe, base) && !has_it(base.consumes) &&
           (!has_it(base.applies) || raises_a_number(recipe, base));
}

std::string variant_id(const SkillDef& base, const AlchemyRecipe& recipe) {
    return base.id + "::" + recipe.id;
}

SkillDef variant(const SkillDef& base, const AlchemyRecipe& recipe) {
    SkillDef def = base;
    def.id = variant_id(base, recipe);
    def.alchemy_base = base.id;
    def.name = {recipe.name.en + " · " + base.name.en,
                recipe.name.pt + " · " + (base.name.pt.empty() ? base.name.en : base.name.pt)};
    def.desc = {base.desc.en + " " + recipe.desc.en, base.desc.pt + " " + recipe.desc.pt};
    if (std::ranges::find(def.applies, recipe.status) == def.applies.end())
        def.applies.push_back(recipe.status);

    def.params.cast_tint = recipe.tint;
    def.params.sky_strike = recipe.sky_strike;
    if (recipe.element != Element::none) def.params.element = recipe.element;
    for (std::size_t i = 0; i < words<Param>.size(); ++i) {
        const auto key = static_cast<Param>(i);
        if (const auto& more = recipe.params_add[key])
            def.params[key] = std::trunc(def.number(key)) + std::trunc(*more);
    }
    return def;
}

std::vector<const SkillDef*> techniques(std::string_view class_id, const AlchemyRecipe& recipe) {
    std::vector<const SkillDef*> found;
    for (const SkillDef& node : class_tree(class_id).nodes())
        if (works_on(recipe, node)) found.push_back(&node);
    return found;
}

std::vector<const SkillDef*> alchemy_candidates(const HunterState& hunter, const AlchemyRecipe& recipe) {
    const Learner learner(hunter.class_id, hunter.level);
    std::vector<const SkillDef*> found = techniques(hunter.class_id, recipe);
    std::erase_if(found, [&](const SkillDef* node) {
        return !learning::node_learned(hunter.skills, learner, node->id);
    });
    return found;
}

Reagents alchemy_reagents(const HunterState& hunter, const AlchemyRecipe& recipe) {
    Reagents found;
    for (const ItemRecord& item : hunter.items.inventory) {
        if (item.slot == item_slot::rune && item.rune_key == recipe.rune)
            found.rune = item.uid;
        else if (item.base_id == items::essence_def().id && item.qty.value_or(1) > 0)
            found.essence = item.uid;
    }
    return found;
}

bool inscribe_alchemical_skill(HunterState& hunter, std::string_view base_id, std::string_view recipe_id) {
    const AlchemyRecipe* recipe = alchemy::recipe(recipe_id);
    if (!recipe) return false;
    const auto bases = alchemy_candidates(hunter, *recipe);
    auto base = std::ranges::find(bases, base_id, &SkillDef::id);
    const Reagents needed = alchemy_reagents(hunter, *recipe);
    if (base == bases.end() || !needed) return false;

    const std::string id = variant_id(**base, *recipe);
    std::vector<std::string>& learned = hunter.skills.learned_nodes;
    if (std::ranges::find(learned, id) != learned.end()) return false;
    belongings::remove_item(hunter, needed.rune);
    belongings::take_one(hunter, needed.essence);
    reward_skills::add(hunter.skills, variant(**base, *recipe));
    learned.push_back(id);
    return true;
}

void restore(HunterSkills& skills, const Learner& learner) {
    for (const std::string& id : skills.learned_nodes) {
        const std::string_view base_id = base_skill_id(id);
        if (base_id.size() == id.size()) continue;
        const SkillDef* base = learner.tree.find(base_id);
        const AlchemyRecipe* recipe = alchemy::recipe(std::string_view(id).substr(base_id.size() + 2));
        if (base && recipe && has_matching_kind(*recipe, *base))
            reward_skills::add(skills, variant(*base, *recipe));
    }
}

}
