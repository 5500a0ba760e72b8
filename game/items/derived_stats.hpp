#pragma once

#include "game/items/build_source.hpp"
#include "game/items/forge.hpp"
#include "game/skills/hunter_class.hpp"

// A hunter's combat numbers, calculated from class, level, attributes, worn gear and learned skills.
namespace qf {

// A "mult" is a factor; a "pct" is a share, 0.25 for a quarter.
struct DerivedStats {
    double max_hp = 0;
    ClassFx class_fx = ClassFx::none;
    AttackBurn attack_burn;    // the strongest one, worn or learned
    double melee_damage = 0;   // without the class's own weapon
    double attack_damage = 0;  // with it; skill damage is based on this
    double basic_attack_damage = 0;
    Attribute basic_attack_attribute = Attribute::might;
    double basic_attack_mult = 1;
    const SkillDef* basic_attack_offer = nullptr;    // the node that bases basic attacks on intellect
    const SkillDef* basic_attack_passive = nullptr;  // the same, once it is learned and its level reached
    double rend_damage = 0, skill_damage_mult = 1;
    double spell_damage = 0;  // of projectiles and spells: attack_damage * skill_damage_mult
    ClassKit class_kit = ClassKit::melee;
    double move_speed_mult = 1, dodge_recharge_s = 0;
    double crit_chance = 0, crit_mult = 1, attack_speed_mult = 1, leech_pct = 0, cdr_mult = 1;
    double attack_interval_s = 0;
    double armor = 0, phys_reduction = 0;  // a negative reduction increases the damage
    double resist_pct = 0, status_resist_pct = 0;
    StatTotals totals;  // everything that the gear gives
};

namespace stats {

inline constexpr double hunt_base_move = 6.25, arena_base_move = 5;  // tiles a second

// Panels pass what a hunter might wear, train or learn, to show what would change. `learned_too` counts as
// one more rank of a ranked node.
DerivedStats compute(const BuildSource& source, const Equipment& equipment, const Attributes& attributes,
                     const SkillDef* learned_too = nullptr);
DerivedStats compute(const BuildSource& source);

std::vector<std::string> summary_lines(const DerivedStats& stats);

}

}
