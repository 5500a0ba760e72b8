/*
 * Goes through the active skills of every class and tries each modifier and alchemy recipe that
 * they accept. Each choice is applied by the game's own functions, and the result is compared with
 * the plain skill. A mismatch is reported under the skill's id, and the run goes on.
 */
#include "engine/bench/bench.hpp"
#include "game/career/alchemy.hpp"
#include "game/skills/class_tree.hpp"
#include "game/skills/spell_modifiers.hpp"

#include <fmt/format.h>

// Checks that everything a player can choose for a skill changes it, and by as much as its text says.
namespace qf {

namespace {

using bench::Report;

void check_modifiers(const Report& report, const SkillDef& def) {
    for (const auto& [key, modifier] : skill_tables().skill_modifiers) {
        if (!spell_modifiers::supports(def, key)) continue;
        for (int level : {60, 80, 100}) {
            // A hunter below the skill's minimum level couldn't use it, so that level proves
            // nothing.
            if (level < def.min_level) continue;
            const SkillDef plain = spell_modifiers::resolve(def, level, level),
                           changed = spell_modifiers::resolve(def, level, level, {key, &modifier});
            const auto &before = plain.params[Param::crit_bonus], &after = changed.params[Param::crit_bonus];
            // Any differing field counts as a change, but a lower critical bonus is reported even
            // if something else changed. A missing bonus counts as 0.
            if (changed == plain || after.value_or(0) < before.value_or(0))
                report("skill_trees", def.id,
                       fmt::format("is offered \"{}\", which does not help it at level {}", modifier.name.en,
                                   level));
        }
    }
}

void check_recipes(const Report& report, const SkillDef& def) {
    for (const AlchemyRecipe& recipe : alchemy::recipes()) {
        const auto& more = recipe.params_add[Param::count];
        if (!more || !alchemy::works_on(recipe, def)) continue;
        // number() falls back to the default for a skill without a count, while the variant's raw
        // param is read below. If the default is 3 and the recipe adds 2, the variant must hold 5;
        // an empty param or a bare 2 is reported.
        const float shots = def.number(Param::count);
        if (alchemy::variant(def, recipe).params[Param::count] != shots + *more)
            report("skill_trees", def.id,
                   fmt::format("gains fewer projectiles than \"{}\" says: its record needs a count",
                               recipe.name.en));
    }
}

const bench::Check promises{"effects of skill choices", [](const Report& report) {
                                for (std::string_view id : class_ids)
                                    for (const SkillDef& def : class_tree(id).nodes()) {
                                        if (!def.is_active()) continue;
                                        check_modifiers(report, def);
                                        check_recipes(report, def);
                                    }
                            }};

}

}
