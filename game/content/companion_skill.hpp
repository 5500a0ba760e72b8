#pragma once

#include "engine/text/lang.hpp"

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

// What companions can do: their techniques, and which ones a species brings along or learns.
namespace qf {

enum class CompanionMove : std::uint8_t { melee_arc, projectile, aoe_field, channel, dash, buff, summon };
template <>
inline constexpr std::array<std::string_view, 7> words<CompanionMove>{
    "melee_arc", "projectile", "aoe_field", "channel", "dash", "buff", "summon",
};

struct CompanionWarning {
    std::string shape;  // "line", "circle", "ring" or "arc"
    static void fields(auto& field, auto& warning) { field("shape", warning.shape); }
};

// Lengths ("_m") are tiles, ticks are thirtieths of a second. Each move reads a few of these.
struct CompanionSkillNumbers {
    float windup_ticks = 8, recovery_ticks = 6, cooldown_s = 8, damage_coeff = 0;

    float reach_m = 1.8f, arc_deg = 90, blood_leech_pct = 0;  // melee arcs
    float pounce_interrupt_s = 0, exhibition_chill_s = 0;     // those of stalkers
    float projectile_count = 1, spread_deg = 0, projectile_speed_mps = 14;
    float dash_range_m = 6;

    float line_length_m = 0;  // fields, impacts and their warnings
    std::optional<float> line_width_m, impact_radius_m, quake_radius_m, field_radius_m, field_duration_s;
    float meteor_count = 0, knockback_m = 0, slow_pct = 0;

    float duration_s = 10, attack_speed_pct = 0, cast_speed_pct = 0, once_per_fight = 0;  // buffs
    std::optional<float> trigger_below_hp_pct;
    float summon_cap = 2, summon_count = 1, summon_lifetime_s = 10;

    static void fields(auto& field, auto& numbers) {
        field("windup_ticks", numbers.windup_ticks);
        field("recovery_ticks", numbers.recovery_ticks);
        field("cooldown_s", numbers.cooldown_s);
        field("damage_coeff", numbers.damage_coeff);
        field("reach_m", numbers.reach_m);
        field("arc_deg", numbers.arc_deg);
        field("blood_leech_pct", numbers.blood_leech_pct);
        field("pounce_interrupt_s", numbers.pounce_interrupt_s);
        field("exhibition_chill_s", numbers.exhibition_chill_s);
        field("projectile_count", numbers.projectile_count);
        field("spread_deg", numbers.spread_deg);
        field("projectile_speed_mps", numbers.projectile_speed_mps);
        field("dash_range_m", numbers.dash_range_m);
        field("line_length_m", numbers.line_length_m);
        field("line_width_m", numbers.line_width_m);
        field("impact_radius_m", numbers.impact_radius_m);
        field("quake_radius_m", numbers.quake_radius_m);
        field("field_radius_m", numbers.field_radius_m);
        field("field_duration_s", numbers.field_duration_s);
        field("meteor_count", numbers.meteor_count);
        field("knockback_m", numbers.knockback_m);
        field("slow_pct", numbers.slow_pct);
        field("duration_s", numbers.duration_s);
        field("attack_speed_pct", numbers.attack_speed_pct);
        field("cast_speed_pct", numbers.cast_speed_pct);
        field("once_per_fight", numbers.once_per_fight);
        field("trigger_below_hp_pct", numbers.trigger_below_hp_pct);
        field("summon_cap", numbers.summon_cap);
        field("summon_count", numbers.summon_count);
        field("summon_lifetime_s", numbers.summon_lifetime_s);
    }
};

struct CompanionSkillDef {
    std::string id;
    Bilingual name;
    CompanionMove behavior = CompanionMove::melee_arc;
    std::string damage_type = "physical";
    std::optional<CompanionWarning> telegraph;
    CompanionSkillNumbers numbers;

    static void fields(auto& field, auto& def) {
        field("id", def.id);
        field("name", def.name);
        field("behavior", def.behavior);
        field("damage_type", def.damage_type);
        field("telegraph", def.telegraph);
        field("numbers", def.numbers);
    }
};

struct SpeciesKit {
    std::string creature;
    std::vector<std::string> signature_skills;
    static void fields(auto& field, auto& kit) {
        field("creature", kit.creature);
        field("signature_skills", kit.signature_skills);
    }
};

// How much a caught creature can differ from its kind.
struct AttributeRolls {
    int min_pct = 70, max_pct = 110;
    static void fields(auto& field, auto& rolls) {
        field("min_pct", rolls.min_pct);
        field("max_pct", rolls.max_pct);
    }
};

struct CompanionFamily {
    using Signatures = std::map<std::string, std::vector<std::string>, std::less<>>;

    std::vector<SpeciesKit> species;
    Signatures archetype_signatures, element_signatures;  // for species without a kit of their own
    std::optional<AttributeRolls> attribute_roll_range;
    std::vector<std::string> bond_lessons;  // in teaching order

    static void fields(auto& field, auto& family) {
        field("species", family.species);
        field("archetype_signatures", family.archetype_signatures);
        field("element_signatures", family.element_signatures);
        field("attribute_roll_range", family.attribute_roll_range);
        field("bond_lessons", family.bond_lessons);
    }
};

struct CompanionTables {  // companions.json
    std::vector<CompanionSkillDef> skills;
    std::map<std::string, CompanionFamily, std::less<>> families;
    static void fields(auto& field, auto& tables) {
        field("skills", tables.skills);
        field("families", tables.families);
    }
};

const CompanionTables& companion_tables();

// Null where content has no such technique, which is said once.
const CompanionSkillDef* pet_skill_def(std::string_view id);
std::string pet_skill_name(std::string_view id);  // of an unknown one, what its id says

// Any other name is of the abyss.
const CompanionFamily& companion_family(std::string_view name);

}
