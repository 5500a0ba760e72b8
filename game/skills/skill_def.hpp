#pragma once

#include "engine/text/lang.hpp"
#include "game/skills/skill_params.hpp"

#include <map>
#include <memory>
#include <vector>

// What a skill is: a node of a class tree, or anything else that a hunter can cast.
namespace qf {

WORDS(SkillType, passive, active);

// What a cast does. The last one belongs to an innate skill, which is in no tree.
WORDS(SkillKind, (none, ""), melee_arc, cone, nova, projectile, chain, dash_strike, buff, field,
      melee_sequence, ground_burst, projectile_fan);

// The stats that learned passives can change.
WORDS(SkillStat, armor, resist_pct, damage_pct, hp, hp_pct, skill_damage_pct, move_speed, crit_chance,
      crit_damage, attack_speed, blood_leech_pct, cooldown_reduction, status_resist_pct);

struct StatMod {
    SkillStat stat = SkillStat::armor;
    float value = 0;
    Bilingual name;  // only if the panel should not use the stat's name

    FIELDS(stat, value, name)
    bool operator==(const StatMod&) const = default;
};

struct AttackBurn {
    float dps = 0, duration = 0;
    FIELDS(dps, duration)
    bool operator==(const AttackBurn&) const = default;
};

struct AdvancedTitle {
    Bilingual name;
    FIELDS(name)
    bool operator==(const AdvancedTitle&) const = default;
};

// The area in which a hit spreads a body's burn, or detonates it.
struct SkillArea {
    float radius = 0, mult = 1;
    FIELDS(radius, mult)
    bool operator==(const SkillArea&) const = default;
};

// How projectiles improve with mastery.
WORDS(ProjectileMode, forks, chains, volley);

struct ProjectileMastery {
    int forks = 0, chains = 0, volley = 0;
    int& operator[](ProjectileMode mode) {
        return mode == ProjectileMode::forks ? forks : mode == ProjectileMode::chains ? chains : volley;
    }
    bool operator==(const ProjectileMastery&) const = default;
};

// Values that a skill reaches at full mastery. Its radius never exceeds `max_radius`.
struct WorldLegend : ParamNumbers {
    std::optional<float> max_radius;
    static void fields(auto& field, auto& legend) {
        ParamNumbers::fields(field, legend);
        field("max_radius", legend.max_radius);
    }
    bool operator==(const WorldLegend&) const = default;
};

struct SkillDef {
    std::string id;
    Bilingual name, desc;
    Bilingual short_name, synergy;  // may be empty
    SkillType type = SkillType::passive;
    SkillKind kind = SkillKind::none;
    int cost = 1;  // 0: free, and usable without being learned
    int min_level = 1;
    std::vector<std::string> requires_;
    SkillParams params;

    std::vector<Status> applies, consumes;
    std::map<Status, float> bonus_vs;
    std::optional<SkillArea> spread, detonate;
    bool charge_spend = false;
    int charge_gain = 0;

    std::vector<StatMod> stat_mods;
    std::optional<AttackBurn> attack_burn;
    std::string basic_attack_attribute;

    std::string evolves;  // the skill that this one replaces
    std::optional<AdvancedTitle> advanced_title;
    std::string advanced_route;  // never authored: taken from the branch
    std::string specialization;  // the root of the route that this node belongs to
    bool ranked = false;
    std::map<ProjectileMode, int> projectile_bonus;
    std::map<ProjectileMode, std::vector<int>> projectile_ranks;

    ParamNumbers hunt_reach;  // params that replace the authored ones in a hunt
    std::optional<WorldLegend> world_legend;
    std::string legendary_terrain_cast;
    bool legendary_cast = false;  // never authored: set where a legend is complete
    std::string alchemy_base;     // the skill that this one is a variant of

    explicit operator bool() const { return !id.empty(); }
    bool is_active() const { return type == SkillType::active; }
    bool is_weapon_blow() const {
        return kind == SkillKind::melee_arc || kind == SkillKind::dash_strike ||
               kind == SkillKind::melee_sequence;
    }
    float number(Param key) const;  // from `params`, or the default for such a skill (usual_numbers.cpp)
    bool operator==(const SkillDef&) const = default;

    static void fields(auto& field, auto& def) {
        field("id", def.id);
        field("name", def.name);
        field("desc", def.desc);
        field("short_name", def.short_name);
        field("synergy", def.synergy);
        field("type", def.type);
        field("kind", def.kind);
        field("cost", def.cost);
        field("min_level", def.min_level);
        field("requires", def.requires_);
        field("params", def.params);
        field("applies", def.applies);
        field("consumes", def.consumes);
        field("bonus_vs", def.bonus_vs);
        field("spread", def.spread);
        field("detonate", def.detonate);
        field("charge_spend", def.charge_spend);
        field("charge_gain", def.charge_gain);
        field("stat_mods", def.stat_mods);
        field("attack_burn", def.attack_burn);
        field("basic_attack_attribute", def.basic_attack_attribute);
        field("evolves", def.evolves);
        field("advanced_title", def.advanced_title);
        field("specialization", def.specialization);
        field("ranked", def.ranked);
        field("projectile_bonus", def.projectile_bonus);
        field("projectile_ranks", def.projectile_ranks);
        field("hunt_reach", def.hunt_reach);
        field("world_legend", def.world_legend);
        field("legendary_terrain_cast", def.legendary_terrain_cast);
        field("alchemy_base", def.alchemy_base);
    }
};

// A definition that outlives its source: a projectile in flight keeps the skill that it was cast with.
using SkillRef = std::shared_ptr<const SkillDef>;

// What a class builds up with some skills and spends with others.
struct ClassCharge {
    Bilingual name, desc;  // without a name, the class has no charge
    int max = 5;
    float per_stack = 0.25f;  // damage that each stack adds when spent
    bool operator==(const ClassCharge&) const = default;

    FIELDS(name, desc, max, per_stack)
};

// The text before "::": a skill and its alchemical variants share slots and cooldowns.
constexpr std::string_view base_skill_id(std::string_view id) { return id.substr(0, id.find("::")); }

}
