#pragma once

#include "game/skills/elements.hpp"

#include <array>
#include <cstdint>
#include <optional>
#include <string>

// The numbers of a cast. Every skill uses a few of them, and rules that change a skill (its reach in a hunt,
// its legend at full mastery, alchemy) merge theirs over these. Lengths are in tiles, times in seconds.
namespace qf {

WORDS(Param, cd, mult, crit_bonus,                                         // every skill
      arc_deg, cut_arc_deg, reach, range, dist, radius, radius_at_unlock,  // where it hits
      count, spread_deg, speed, lifetime,                                  // projectiles
      jumps, jump_range, arc_hops, hops_per_hit, arc_falloff,              // jumps from body to body
      mastery_forks, mastery_chains, mastery_volley,                       // from mastery, never authored
      echo_radius, echo_mult,                                              // the echo of a consumed status
      delay, impact_spacing, impact_interval, finish_mult,                 // consecutive hits
      duration, dps_mult);                                                 // fields, buffs and forms

// Numbers that a skill leaves out are empty; `SkillDef::number` returns their defaults.
class ParamNumbers {
public:
    std::optional<float>& operator[](Param key) { return values_[static_cast<std::size_t>(key)]; }
    const std::optional<float>& operator[](Param key) const { return values_[static_cast<std::size_t>(key)]; }

    void merge(const ParamNumbers& others) {  // theirs take precedence
        for (std::size_t i = 0; i < values_.size(); ++i)
            if (others.values_[i]) values_[i] = others.values_[i];
    }
    bool empty() const { return *this == ParamNumbers(); }
    bool operator==(const ParamNumbers&) const = default;

    static void fields(auto& field, auto& numbers) {
        for (std::size_t i = 0; i < words<Param>.size(); ++i) field(words<Param>[i], numbers.values_[i]);
    }

private:
    std::array<std::optional<float>, words<Param>.size()> values_{};
};

// How the projectiles of a cast pierce bodies and split on them.
struct ProjectileModifiers {
    struct Pierce {
        int additional_hits = 0;
        float damage_loss = 0.25f;
        FIELDS(additional_hits, damage_loss)
        bool operator==(const Pierce&) const = default;
    };
    struct Fork {
        int count = 0;
        float spread_deg = 0, damage_scale = 0.55f;
        FIELDS(count, spread_deg, damage_scale)
        bool operator==(const Fork&) const = default;
    };
    std::optional<Pierce> pierce;
    std::optional<Fork> fork;

    FIELDS(pierce, fork)
    bool operator==(const ProjectileModifiers&) const = default;
};

// A special way to attack within the skill's kind.
WORDS(SkillPattern, line_strike, crosscut,  // of a melee_arc or cone
      leap_slam,                            // of a dash_strike
      fire_relay,                           // of a chain
      omnislash, runic_combo);              // of a melee_sequence

// What a hit can leave on a body.
WORDS(Status, chill, ignite, bleed, expose, stagger);

// What a buff or a class form changes while it lasts. `leech` adds, the others multiply.
struct BuffMults {
    float damage = 1, move = 1, attack_speed = 1, armor = 1, leech = 0;

    FIELDS(damage, move, attack_speed, armor, leech)
    bool operator==(const BuffMults&) const = default;
};

// "params" of a skill: its numbers, and the words that choose how it attacks and looks.
struct SkillParams : ParamNumbers {
    Element element = Element::none;
    std::string cast_tint;
    std::optional<SkillPattern> pattern;
    std::string arc_mode;
    std::optional<Status> priority_status, echo_status;
    std::string terrain_cast;  // what the cast does to the ground
    Guise cast_style = Guise::none;
    std::optional<CastMotif> advanced_fx;
    std::string field_kind, form;
    bool sky_strike = false, leech = false;
    std::optional<ProjectileModifiers> projectile_modifiers;
    std::optional<BuffMults> mults;

    static void fields(auto& field, auto& params) {
        ParamNumbers::fields(field, params);
        field("element", params.element);
        field("cast_tint", params.cast_tint);
        field("pattern", params.pattern);
        field("arc_mode", params.arc_mode);
        field("priority_status", params.priority_status);
        field("echo_status", params.echo_status);
        field("terrain_cast", params.terrain_cast);
        field("advanced_fx", params.advanced_fx);
        field("cast_style", params.cast_style);
        field("field_kind", params.field_kind);
        field("form", params.form);
        field("sky_strike", params.sky_strike);
        field("leech", params.leech);
        field("projectile_modifiers", params.projectile_modifiers);
        field("mults", params.mults);
    }
    Color tint() const { return Color::from_hex(cast_tint, {}); }  // white if none is authored
    bool operator==(const SkillParams&) const = default;
};

}
