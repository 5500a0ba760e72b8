#include "game/skills/skill_def.hpp"

// The defaults for numbers that a skill leaves out: the same for its preview, cast, modifiers and cooldown.
namespace qf {

namespace {

struct Usual {
    Param key;
    float value;
    SkillKind kind = SkillKind::none;          // none: any
    std::optional<SkillPattern> pattern = {};  // empty: any
};

// The first match counts. Numbers that aren't listed are 0.
constexpr Usual usual[] = {
    {Param::cd, 6},
    {Param::mult, 1},
    {Param::count, 1},
    {Param::echo_mult, 1},

    {Param::reach, 2.2f, SkillKind::melee_arc},
    {Param::reach, 3, SkillKind::cone},
    {Param::arc_deg, 90, SkillKind::melee_arc},
    {Param::arc_deg, 50, SkillKind::cone},
    {Param::cut_arc_deg, 20},

    {Param::radius, 2.6f, SkillKind::nova},
    {Param::range, 5, SkillKind::chain},
    {Param::jumps, 3, SkillKind::chain},
    {Param::reach, 3, SkillKind::chain, SkillPattern::fire_relay},
    {Param::arc_deg, 90, SkillKind::chain, SkillPattern::fire_relay},

    {Param::speed, 13, SkillKind::projectile},
    {Param::lifetime, 1.2f, SkillKind::projectile},
    {Param::hops_per_hit, 1, SkillKind::projectile},
    {Param::arc_falloff, 0.55f, SkillKind::projectile},

    {Param::dist, 4.5f, SkillKind::dash_strike},
    {Param::radius, 0, SkillKind::dash_strike, SkillPattern::leap_slam},
    {Param::radius, 1.2f, SkillKind::dash_strike},

    {Param::arc_deg, 90, SkillKind::melee_sequence, SkillPattern::runic_combo},
    {Param::impact_interval, 0.3f, SkillKind::melee_sequence},
    {Param::finish_mult, 1, SkillKind::melee_sequence},
    {Param::delay, 0.5f, SkillKind::ground_burst},

    {Param::duration, 5, SkillKind::buff},
    {Param::duration, 6, SkillKind::field},
    {Param::range, 5, SkillKind::field},
    {Param::radius, 2.5f, SkillKind::field},
    {Param::dps_mult, 0.4f, SkillKind::field},
};

}

float SkillDef::number(Param key) const {
    if (params[key]) return *params[key];
    for (const Usual& row : usual)
        if (row.key == key && (row.kind == SkillKind::none || row.kind == kind) &&
            (!row.pattern || row.pattern == params.pattern))
            return row.value;
    return 0;
}

}
