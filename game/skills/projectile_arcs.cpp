/*
 * Writes a hunter's mastery into a copy of a projectile skill, then answers how its shots are
 * counted, spread, pierced and split. prepare comes first: has_mastery, primary_count and
 * hits_once read the mastery params that it sets. The other numbers come from the skill's own
 * params, and are clamped here to the limits in the header.
 */
#include "game/skills/projectile_arcs.hpp"

#include <algorithm>
#include <numbers>

namespace qf::projectile_arcs {

SkillDef prepare(SkillDef definition, const ProjectileMastery& mastery) {
    const int forks = std::clamp(mastery.forks, 0, max_forks),
              chains = std::clamp(mastery.chains, 0, max_chains);
    const int volley = std::clamp(mastery.volley, 0, max_volley);
    if (definition.kind != SkillKind::projectile || forks + chains + volley == 0) return definition;

    SkillParams& params = definition.params;
    params[Param::mastery_forks] = static_cast<float>(forks);
    params[Param::mastery_chains] = static_cast<float>(chains);
    params[Param::mastery_volley] = static_cast<float>(volley);
    // Forks and chains need a distance to leap, and a volley needs an angle, so a default fills in
    // where the skill has none above 0.
    if (forks + chains > 0 && definition.number(Param::jump_range) <= 0)
        params[Param::jump_range] = mastery_range;
    if (volley > 0 && definition.number(Param::spread_deg) <= 0)
        params[Param::spread_deg] = mastery_spread_deg;
    return definition;
}

bool has_mastery(const SkillParams& params) {
    return params[Param::mastery_forks].value_or(0) + params[Param::mastery_chains].value_or(0) +
               params[Param::mastery_volley].value_or(0) >
           0;
}

int primary_count(const SkillDef& skill) {
    const int volley = std::clamp(static_cast<int>(skill.number(Param::mastery_volley)), 0, max_volley);
    // A count of 3 with a volley of 2 fires 5 shots; 5 with 6 would be 11 and is cut to 9.
    return std::clamp(static_cast<int>(skill.number(Param::count)) + volley, 1, max_bolts);
}

ProjectileRecipe projectile_recipe(const SkillParams& params) {
    ProjectileRecipe recipe;
    if (!params.projectile_modifiers) return recipe;
    const auto& [pierce, fork] = *params.projectile_modifiers;
    if (pierce) recipe.pierce_hits = std::clamp(pierce->additional_hits, 0, max_pierce_hits);
    // Loss, spread and scale are set only if their effect takes place, so recipes without any
    // effect compare equal.
    if (recipe.pierce_hits > 0) recipe.pierce_loss = std::clamp(pierce->damage_loss, 0.0f, 0.75f);
    if (fork) recipe.fork_count = std::clamp(fork->count, 0, max_fork_shots);
    if (recipe.fork_count > 0) {
        recipe.fork_spread = std::clamp(fork->spread_deg, 0.0f, 120.0f) * std::numbers::pi_v<float> / 180;
        recipe.fork_scale = std::clamp(fork->damage_scale, 0.01f, 1.0f);
    }
    return recipe;
}

bool hits_once(const SkillParams& params) {
    return has_mastery(params) || !params.arc_mode.empty() || !projectile_recipe(params).empty();
}

float share_of_spread(int shot, int count) {
    // Shots count from 0: three of them get -0.5, 0 and 0.5. The test for a single shot also
    // avoids dividing by zero.
    return count > 1 ? static_cast<float>(shot) / static_cast<float>(count - 1) - 0.5f : 0;
}

}
