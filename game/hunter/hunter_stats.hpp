#pragma once

#include "game/items/derived_stats.hpp"

#include <algorithm>
#include <map>
#include <string>

namespace qf {

// A hunter uses the numbers of the hunt or those of the arena, where everything is closer and slower.
enum class Balance : std::uint8_t { hunt, arena };

// What a blow's damage grows with: the weapon, the weapon and the skill bonus, or the beast.
enum class Power : std::uint8_t { weapon, spell, beast };

enum class Rune : std::uint8_t { none, echoes, cinders, gale };

// A body's combat stats, computed from its build. Lengths are pixels, times are seconds, shares are 0 to 1.
struct HunterStats {
    ClassKit kit = ClassKit::melee;
    ClassFx class_fx = ClassFx::none;
    float max_hp = 100, move_speed = 100, dodge_recharge_s = 3;

    float attack_damage = 10, basic_attack_mult = 1;
    float attack_reach = 35.2f, attack_arc_deg = 110, attack_cd_s = 0.28f;
    AttackBurn attack_burn;
    float class_skill_cd_s = 4;
    float rend_damage = 40, rend_reach = 56, rend_arc_deg = 130, rend_cd_s = 5;
    float knife_lifetime = 0.9f, bolt_lifetime = 1.6f;

    float crit_chance = 0, crit_mult = 1.5f, leech_pct = 0, skill_mult = 1, cdr_mult = 1;
    float phys_reduction = 0, resist_pct = 0, status_resist_pct = 0;
    std::map<std::string, double, std::less<>> set_skill_damage;  // percent, by skill
    Rune rune_cleave = Rune::none, rune_rend = Rune::none, rune_dodge = Rune::none;

    bool has_charge = false;
    int charge_max = 5;
    float charge_per_stack = 0.25f;

    // Damage before crits, charge and buffs, which only the fight knows.
    float damage_of(float mult, Power power) const;  // `mult` times a blow with that power
    float damage_of(const SkillDef& skill) const;    // of one blow, including `set_bonus`
    float set_bonus(const SkillDef& skill) const;    // the factor that worn armour sets give it
    float cooldown_of(const SkillDef& skill) const { return skill.number(Param::cd) * cdr_mult; }

    // Damage per second of the burns and bleeding that its blows cause.
    float burn_dps() const { return 3 * skill_mult; }
    AttackBurn cinders() const { return {burn_dps(), 3}; }  // caused by the rune
    float bleed_dps() const { return std::max(0.08f * attack_damage, 1.0f); }
    float status_dps(Status status) const;
};
float status_seconds(Status status);  // how long a skill applies it

HunterStats compute_hunter_stats(const BuildSource& build, Balance balance);

}
