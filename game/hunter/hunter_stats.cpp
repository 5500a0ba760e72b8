#include "game/hunter/hunter_stats.hpp"

#include "game/content/tiles.hpp"
#include "game/items/armor_sets.hpp"
#include "game/skills/class_tree.hpp"

#include <algorithm>

namespace qf {

namespace {

Rune rune_in(const BuildSource& build, std::string_view socket) {
    std::string_view key = build.rune_effect(socket);
    if (key == "rune_of_echoes") return Rune::echoes;
    if (key == "rune_of_cinders") return Rune::cinders;
    return key == "rune_of_the_gale" ? Rune::gale : Rune::none;
}

}

HunterStats compute_hunter_stats(const BuildSource& build, Balance balance) {
    const DerivedStats derived = stats::compute(build);
    const HunterClass& row = hunter_class(build.class_id());
    const bool hunt = balance == Balance::hunt;
    auto real = [](double value) { return static_cast<float>(value); };

    HunterStats stats;
    stats.kit = derived.class_kit;
    stats.class_fx = derived.class_fx;
    stats.max_hp = real(derived.max_hp);
    stats.move_speed =
        real((hunt ? stats::hunt_base_move : stats::arena_base_move) * derived.move_speed_mult) * tile_px;
    stats.dodge_recharge_s = real(derived.dodge_recharge_s);

    stats.attack_damage = real(derived.attack_damage);
    stats.basic_attack_mult = real(derived.basic_attack_mult);
    stats.attack_reach = row.reach_tiles * tile_px;
    stats.attack_arc_deg = row.arc_deg;
    stats.attack_cd_s = real(derived.attack_interval_s);
    stats.attack_burn = derived.attack_burn;
    stats.class_skill_cd_s = row.innate_cd_s;
    stats.rend_damage = real(derived.rend_damage);
    stats.rend_reach = (hunt ? 3.5f : 2.2f) * tile_px;
    stats.knife_lifetime = hunt ? 0.9f : 0.7f;
    stats.bolt_lifetime = hunt ? 1.6f : 1.2f;

    stats.crit_chance = real(derived.crit_chance);
    stats.crit_mult = real(derived.crit_mult);
    stats.leech_pct = real(derived.leech_pct);
    stats.skill_mult = real(derived.skill_damage_mult);
    stats.cdr_mult = real(derived.cdr_mult);
    stats.phys_reduction = real(derived.phys_reduction);
    stats.resist_pct = real(derived.resist_pct);
    stats.status_resist_pct = real(derived.status_resist_pct);
    stats.set_skill_damage = items::armor_set_skill_damage(build.equipment());
    stats.rune_cleave = rune_in(build, "cleave");
    stats.rune_rend = rune_in(build, "rend");
    stats.rune_dodge = rune_in(build, "dodge");

    if (const ClassCharge* charge = class_tree(build.class_id()).charge()) {
        stats.has_charge = true;
        stats.charge_max = charge->max;
        stats.charge_per_stack = charge->per_stack;
    }
    return stats;
}

float HunterStats::damage_of(float mult, Power power) const {
    const float damage = mult * (power == Power::beast ? rend_damage : attack_damage);
    return power == Power::spell ? damage * skill_mult : damage;
}

float HunterStats::damage_of(const SkillDef& skill) const {
    return set_bonus(skill) *
           damage_of(skill.number(Param::mult), skill.is_weapon_blow() ? Power::weapon : Power::spell);
}

float HunterStats::set_bonus(const SkillDef& skill) const {
    const auto percent = set_skill_damage.find(base_skill_id(skill.id));
    return percent == set_skill_damage.end() ? 1 : 1 + static_cast<float>(percent->second) / 100;
}

float HunterStats::status_dps(Status status) const {
    if (status == Status::ignite) return burn_dps();
    return status == Status::bleed ? bleed_dps() : 0;
}

float status_seconds(Status status) {
    switch (status) {
        case Status::chill: return 1.6f;
        case Status::ignite: return 3;
        case Status::bleed:
        case Status::expose: return 4;
        case Status::stagger: return 0.5f;
    }
    return 3;
}

}
