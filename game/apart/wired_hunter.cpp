#include "game/apart/wired_hunter.hpp"

#include "game/content/progression.hpp"

#include <fmt/format.h>

#include <algorithm>
#include <numbers>

namespace qf {

namespace {

const HunterClass& class_of(const DerivedStats& stats) {
    const auto found = std::ranges::find_if(hunter_classes, [&](const HunterClass& row) {
        return row.kit == stats.class_kit && row.fx == stats.class_fx;
    });
    return found == hunter_classes.end() ? hunter_classes.front() : *found;
}

// The level at which hunters usually deal that much damage. Health says less: it depends far more on what
// they have learned.
int level_with(double times_the_first) {
    int level = 1;
    while (level < progression::level_cap && progression::curve(level) < times_the_first) ++level;
    return level;
}

int points_for(double strength) {
    return base_attribute + static_cast<int>(std::lround((strength - 1) / progression::attr_pct));
}

ProjectileModifiers modifiers_of(const ProjectileRecipe& shot) {
    ProjectileModifiers modifiers;
    if (shot.pierce_hits > 0) modifiers.pierce = {shot.pierce_hits, shot.pierce_loss};
    if (shot.fork_count > 0)
        modifiers.fork = {shot.fork_count, shot.fork_spread * 180 / std::numbers::pi_v<float>,
                          shot.fork_scale};
    return modifiers;
}

}

WiredHunter::WiredHunter(const HuntBuild& build, int level)
    : class_id_(class_of(build.stats).id), runes_(build.runes) {
    const DerivedStats newcomer = stats::compute(*this);
    constexpr double with_first_weapon = 1.16;
    level_ = level > 0 ? std::min(level, progression::level_cap)
                       : level_with(build.stats.melee_damage / (with_first_weapon * newcomer.melee_damage));
    if (build.stats.dodge_recharge_s > 0)
        attributes_[Attribute::agility] =
            points_for(newcomer.dodge_recharge_s / build.stats.dodge_recharge_s);
    attributes_[Attribute::intellect] = points_for(build.stats.rend_damage / newcomer.rend_damage);
    nodes_ = {made_up(build.stats)};
    for (std::size_t i = 0; i < build.slots.size(); ++i) {
        loadout_.emplace_back();
        if (build.slots[i].kind == SkillKind::none) continue;
        SkillDef skill = projectile_arcs::prepare(build.slots[i], build.mastery);
        skill.id = loadout_.back() = fmt::format("slot_{}", i + 1);
        skill.type = SkillType::active;
        if (!build.shots[i].empty()) skill.params.projectile_modifiers = modifiers_of(build.shots[i]);
        nodes_.push_back(std::move(skill));
    }
    for (const SkillDef& node : nodes_) cast_.push_back(std::make_shared<const SkillDef>(node));
}

// A passive that makes up the difference between the wanted stats and what the points alone give.
SkillDef WiredHunter::made_up(const DerivedStats& wanted) const {
    const DerivedStats own = stats::compute(*this);
    auto percent = [](double of, double than) { return of > 0 && than > 0 ? 100 * (of / than - 1) : 0; };
    const double reduced = std::clamp(wanted.phys_reduction, 0.0, 0.89);
    const std::pair<SkillStat, double> mods[]{
        {SkillStat::hp_pct, percent(wanted.max_hp, own.max_hp)},
        {SkillStat::damage_pct, percent(wanted.melee_damage, own.melee_damage)},
        {SkillStat::skill_damage_pct, percent(wanted.skill_damage_mult, own.skill_damage_mult)},
        {SkillStat::move_speed, 100 * (wanted.move_speed_mult - own.move_speed_mult)},
        {SkillStat::attack_speed, percent(wanted.attack_speed_mult, own.attack_speed_mult)},
        {SkillStat::crit_chance, 100 * (wanted.crit_chance - own.crit_chance)},
        {SkillStat::crit_damage, percent(wanted.crit_mult, own.crit_mult)},
        {SkillStat::blood_leech_pct, 100 * wanted.leech_pct},
        {SkillStat::cooldown_reduction, percent(own.cdr_mult, wanted.cdr_mult)},
        {SkillStat::armor, reduced / (1 - reduced) * progression::armor_k(level_)},
        {SkillStat::resist_pct, 100 * wanted.resist_pct},
        {SkillStat::status_resist_pct, 100 * wanted.status_resist_pct}};
    SkillDef passive{.id = "made_up"};
    for (const auto& [stat, value] : mods) passive.stat_mods.push_back({stat, static_cast<float>(value)});
    if (wanted.attack_burn.dps > 0) passive.attack_burn = wanted.attack_burn;
    if (wanted.basic_attack_attribute == Attribute::intellect) passive.basic_attack_attribute = "intellect";
    return passive;
}

const SkillDef* WiredHunter::skill_def(std::string_view id) const {
    const auto found = std::ranges::find(nodes_, id, &SkillDef::id);
    return found == nodes_.end() ? nullptr : &*found;
}

SkillRef WiredHunter::effective_skill_def(const SkillDef& def, double) const {
    const auto found = std::ranges::find(cast_, def.id, [](const SkillRef& skill) { return skill->id; });
    return found == cast_.end() ? std::make_shared<const SkillDef>(def) : *found;
}

std::string_view WiredHunter::rune_effect(std::string_view socket) const {
    const auto found = std::ranges::find(HuntBuild::sockets, socket);
    return found == HuntBuild::sockets.end()
               ? std::string_view()
               : runes_[static_cast<std::size_t>(found - HuntBuild::sockets.begin())];
}

}
