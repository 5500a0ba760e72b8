#pragma once

#include "game/skills/skill_def.hpp"

// How mastery and a skill's own modifiers change its projectiles before they are fired.
namespace qf {

// How each projectile pierces bodies and splits on them.
struct ProjectileRecipe {
    int pierce_hits = 0;
    float pierce_loss = 0.25f;  // damage lost with each body pierced
    int fork_count = 0;
    float fork_spread = 0;  // radians
    float fork_scale = 0;   // damage factor of split shots
    bool empty() const { return pierce_hits == 0 && fork_count == 0; }
    bool operator==(const ProjectileRecipe&) const = default;
};

namespace projectile_arcs {

inline constexpr int max_bolts = 9;
inline constexpr int max_forks = 4, max_chains = 4, max_volley = 6;  // from mastery
inline constexpr int max_pierce_hits = 3, max_fork_shots = 4;
inline constexpr int max_authored_hops = 4;
inline constexpr float mastery_falloff = 0.55f;                     // damage factor of each further body
inline constexpr float mastery_range = 3, mastery_spread_deg = 24;  // for skills without values of their own

SkillDef prepare(SkillDef definition, const ProjectileMastery& mastery);
bool has_mastery(const SkillParams& params);
int primary_count(const SkillDef& skill);  // shots of one cast, 1 to 9
ProjectileRecipe projectile_recipe(const SkillParams& params);
// Whether all shots of a cast together hit each body only once, as they do if they pierce, split or leap on.
bool hits_once(const SkillParams& params);
// The direction of one of several shots within their spread: -0.5 to 0.5, and 0 for a single one.
float share_of_spread(int shot, int count);

}

}
