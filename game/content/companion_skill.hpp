#pragma once

#include "engine/text/lang.hpp"

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

// What companions can do: their techniques, and which ones a species starts with or learns.
namespace qf {

WORDS(CompanionMove, melee_arc, projectile, aoe_field, channel, dash, buff, summon);

struct CompanionWarning {
    std::string shape;  // "line", "circle", "ring" or "arc"
    FIELDS(shape)
};

// Lengths ("_m") are tiles, ticks are thirtieths of a second. Each move reads a few of these.
struct CompanionSkillNumbers {
    float windup_ticks = 8, recovery_ticks = 6, cooldown_s = 8, damage_coeff = 0;

    float reach_m = 1.8f, arc_deg = 90, blood_leech_pct = 0;  // melee arcs
    float pounce_interrupt_s = 0, exhibition_chill_s = 0;     // melee arcs of stalkers
    float projectile_count = 1, spread_deg = 0, projectile_speed_mps = 14;
    float dash_range_m = 6;

    float line_length_m = 0;  // fields, impacts and their warnings
    std::optional<float> line_width_m, impact_radius_m, quake_radius_m, field_radius_m, field_duration_s;
    float meteor_count = 0, knockback_m = 0, slow_pct = 0;

    float duration_s = 10, attack_speed_pct = 0, cast_speed_pct = 0, once_per_fight = 0;  // buffs
    std::optional<float> trigger_below_hp_pct;
    float summon_cap = 2, summon_count = 1, summon_lifetime_s = 10;

    FIELDS(windup_ticks, recovery_ticks, cooldown_s, damage_coeff, reach_m, arc_deg, blood_leech_pct,
           pounce_interrupt_s, exhibition_chill_s, projectile_count, spread_deg, projectile_speed_mps,
           dash_range_m, line_length_m, line_width_m, impact_radius_m, quake_radius_m, field_radius_m,
           field_duration_s, meteor_count, knockback_m, slow_pct, duration_s, attack_speed_pct,
           cast_speed_pct, once_per_fight, trigger_below_hp_pct, summon_cap, summon_count, summon_lifetime_s)
};

struct CompanionSkillDef {
    std::string id;
    Bilingual name;
    CompanionMove behavior = CompanionMove::melee_arc;
    std::string damage_type = "physical";
    std::optional<CompanionWarning> telegraph;
    CompanionSkillNumbers numbers;

    FIELDS(id, name, behavior, damage_type, telegraph, numbers)
};

struct SpeciesKit {
    std::string creature;
    std::vector<std::string> signature_skills;
    FIELDS(creature, signature_skills)
};

// How much a caught creature can differ from its kind.
struct AttributeRolls {
    int min_pct = 70, max_pct = 110;
    FIELDS(min_pct, max_pct)
};

struct CompanionFamily {
    using Signatures = std::map<std::string, std::vector<std::string>, std::less<>>;

    std::vector<SpeciesKit> species;
    Signatures archetype_signatures, element_signatures;  // for species without a kit of their own
    std::optional<AttributeRolls> attribute_roll_range;
    std::vector<std::string> bond_lessons;  // in teaching order

    FIELDS(species, archetype_signatures, element_signatures, attribute_roll_range, bond_lessons)
};

struct CompanionTables {  // companions.json
    std::vector<CompanionSkillDef> skills;
    std::map<std::string, CompanionFamily, std::less<>> families;
    FIELDS(skills, families)
};

const CompanionTables& companion_tables();

// Returns null, and logs a warning once, if there is no such technique.
const CompanionSkillDef* pet_skill_def(std::string_view id);
std::string pet_skill_name(std::string_view id);  // of an unknown one: derived from its id

// Returns the abyss for unknown names.
const CompanionFamily& companion_family(std::string_view name);

}
