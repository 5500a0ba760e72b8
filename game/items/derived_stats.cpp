/*
 * Turns a build into combat numbers. Worn gear is summed by stat name in Gear, while set bonuses
 * and learned nodes are summed in a ModifierTotals; `compute` then joins both with the attributes
 * and the class row. Percentages within one `growth` call add up, and separate factors multiply.
 * Nothing is changed in the source, so panels can pass trial equipment, attributes or a node and
 * compare the results.
 */
#include "game/items/derived_stats.hpp"

#include "game/content/progression.hpp"
#include "game/items/armor_sets.hpp"

#include <algorithm>

namespace qf::stats {

namespace {

constexpr double base_hp = 72, base_melee = 25, base_rend = 40;
constexpr double base_dodge_recharge = 1.5, base_crit = 5, crit_mult = 1.5;
constexpr double attribute_pct = 0.02;  // for most attributes: what a point adds
constexpr double agility_move_pct = 0.01, willpower_resist_pct = 0.01, willpower_status_pct = 0.02;
constexpr double resist_cap = 0.75, least_reduction = -0.5, most_reduction = 0.9;

// Burns don't add up; one replaces another. Damage per second decides, and duration only breaks a
// tie: 5 for 4 s beats 5 for 3 s, but loses to 6 for 1 s.
bool stronger(const AttackBurn& burn, const AttackBurn& than) {
    return burn.dps != than.dps ? burn.dps > than.dps : burn.duration > than.duration;
}

struct Gear {
    StatTotals totals;
    AttackBurn burn;

    explicit Gear(const Equipment& equipment) {
        for (const ItemRecord& item : equipment) {
            items::add_stats(item, totals);
            if (auto found = items::attack_burn(item); found && stronger(*found, burn)) burn = *found;
        }
    }

    // Resistances to different kinds of damage go into one sum, so 10 points of one and 5 of
    // another count as 15.
    double resistance() const {  // points of every stat that ends in "_res"
        double sum = 0;
        for (const auto& [stat, value] : totals)
            if (stat.ends_with("_res")) sum += value;
        return sum;
    }
};

// Adds the nodes that are learned or tried to `modifiers`, and lets their burns compete with the
// one already in `stats`. A tried node counts only if its id is in the class tree.
void add_tree(const BuildSource& source, const SkillDef* learned_too, ModifierTotals& modifiers,
              DerivedStats& stats) {
    for (const SkillDef& node : source.class_tree()) {
        bool moves_basic_attack = node.basic_attack_attribute == "intellect";
        // Set before the learned check, so that a node not yet learned is offered too. The pointer
        // leads into the source's tree and is valid only as long as that.
        if (moves_basic_attack) stats.basic_attack_offer = &node;
        const bool is_tried = learned_too && learned_too->id == node.id, learned = source.def_learned(node);
        if (!learned && !is_tried) continue;
        // Below the node's level the basic attack stays on might, though the node's other
        // modifiers already count.
        if (moves_basic_attack && source.level() >= node.min_level) stats.basic_attack_passive = &node;
        if (node.attack_burn && stronger(*node.attack_burn, stats.attack_burn))
            stats.attack_burn = *node.attack_burn;
        int rank = 1;
        // A ranked node with 2 ranks that is tried counts as 3, and an unlearned one as 1. A node
        // without ranks stays at 1 even if it is both learned and tried.
        if (node.ranked) rank = (learned ? source.mastery_rank(node.id).value_or(1) : 0) + (is_tried ? 1 : 0);
        for (const StatMod& mod : node.stat_mods)
            modifiers[mod.stat] += static_cast<double>(mod.value) * rank;
    }
}

// Armor equal to armor_k halves the damage. With a constant of 100, armor of 300 gives 0.75 and
// armor of -20 gives -20 / 80 = -0.25. A sum of 0 or less would divide by zero or flip the sign,
// so it gets the lowest value directly.
double physical_reduction(double armor, int level) {
    double sum = armor + progression::armor_k(level);
    return sum <= 0 ? least_reduction : std::clamp(armor / sum, least_reduction, most_reduction);
}

double growth(double percent) { return 1 + percent / 100; }

}

DerivedStats compute(const BuildSource& source, const Equipment& equipment, const Attributes& attributes,
                     const SkillDef* learned_too) {
    // Values below the base count as no points, so they never weaken a hunter.
    auto points = [&](Attribute attribute) { return std::max(attributes[attribute] - base_attribute, 0); };
    // An attribute of 60 has 50 points above the base and gives a factor of 2.
    auto strength = [&](Attribute attribute) { return 1 + attribute_pct * points(attribute); };
    const HunterClass& row = hunter_class(source.class_id());
    Gear gear(equipment);
    ModifierTotals node = items::armor_set_modifiers(equipment);

    DerivedStats stats;
    stats.class_fx = row.fx;
    stats.class_kit = row.kit;
    stats.attack_burn = gear.burn;
    // Must come after the gear's burn is set, which the nodes' burns are compared with, and before
    // the first use of `node` or basic_attack_passive.
    add_tree(source, learned_too, node, stats);

    stats.max_hp = (base_hp + gear.totals["hp"] + node[SkillStat::hp]) * strength(Attribute::vitality) *
                   row.hp * growth(node[SkillStat::hp_pct]);

    stats.melee_damage = (base_melee + gear.totals["damage"]) * strength(Attribute::might) * row.damage *
                         growth(gear.totals["fire_damage_pct"] + row.fire_bonus) *
                         growth(node[SkillStat::damage_pct]);
    stats.basic_attack_attribute = stats.basic_attack_passive ? Attribute::intellect : Attribute::might;
    // Dividing by might takes out the factor already in melee_damage. With intellect at 60 (factor
    // 2) and might at 35 (factor 1.5), the ratio is 1.33; for a might attack it is 1.
    stats.basic_attack_mult = strength(stats.basic_attack_attribute) / strength(Attribute::might) * row.basic;
    stats.attack_damage = stats.melee_damage * row.strike;
    stats.basic_attack_damage = stats.attack_damage * stats.basic_attack_mult;

    stats.rend_damage = base_rend * strength(Attribute::intellect) * growth(gear.totals["umbral_damage_pct"]);
    stats.skill_damage_mult = strength(Attribute::intellect) * row.skill *
                              growth(node[SkillStat::skill_damage_pct] + gear.totals["skill_damage_pct"]);
    stats.spell_damage = stats.attack_damage * stats.skill_damage_mult;

    // These shares add up instead of multiplying: 20 points of agility and 10 percent from gear
    // give 1.3, before the class's own share.
    stats.move_speed_mult = 1 + agility_move_pct * points(Attribute::agility) + row.move +
                            (gear.totals["move_speed"] + node[SkillStat::move_speed]) / 100;
    stats.dodge_recharge_s = base_dodge_recharge / strength(Attribute::agility);
    stats.crit_chance =
        (base_crit + row.crit + gear.totals["crit_chance"] + node[SkillStat::crit_chance]) / 100;
    stats.crit_mult = crit_mult * growth(node[SkillStat::crit_damage]);
    stats.attack_speed_mult = growth(node[SkillStat::attack_speed]);
    // The lower limit keeps the interval finite and positive when modifiers slow attacks by 100
    // percent or more.
    stats.attack_interval_s = row.interval_s / std::max(stats.attack_speed_mult, 0.1);
    stats.leech_pct = node[SkillStat::blood_leech_pct] / 100;
    // Dividing gives diminishing returns: 25 percent makes cooldowns 0.8 as long, 100 percent 0.5,
    // and no positive amount reaches 0.
    stats.cdr_mult = 1 / growth(node[SkillStat::cooldown_reduction]);

    stats.armor = gear.totals["armor"] + node[SkillStat::armor];
    stats.phys_reduction = physical_reduction(stats.armor, source.level());
    int willpower = points(Attribute::willpower);
    // Only the top is capped; negative resistance passes through.
    stats.resist_pct =
        std::min(willpower_resist_pct * willpower + (gear.resistance() + node[SkillStat::resist_pct]) / 100,
                 resist_cap);
    stats.status_resist_pct =
        std::min(willpower_status_pct * willpower + node[SkillStat::status_resist_pct] / 100, resist_cap);

    // Last, because the move empties the totals that the lines above read.
    stats.totals = std::move(gear.totals);
    return stats;
}

DerivedStats compute(const BuildSource& source) {
    return compute(source, source.equipment(), source.attributes());
}

std::vector<std::string> summary_lines(const DerivedStats& stats) {
    auto whole = [](double value) { return saturated<int>(value); };
    auto percent = [&](double share) { return whole(share * 100 + 1e-9); };  // 0.29 is 29 percent, not 28.999
    std::vector<std::string> lines{
        lang::t("cs_summary_max_hp", whole(stats.max_hp)),
        lang::t("cs_summary_melee", stats.melee_damage, percent(stats.crit_chance), stats.crit_mult,
                stats.attack_speed_mult),
        lang::t("cs_summary_rend", stats.rend_damage),
        lang::t("cs_summary_movement", stats.move_speed_mult, stats.dodge_recharge_s),
        lang::t("cs_summary_armor", whole(stats.armor), percent(stats.phys_reduction),
                percent(stats.resist_pct), percent(stats.status_resist_pct)),
    };
    if (stats.leech_pct > 0) lines.push_back(lang::t("cs_summary_leech", percent(stats.leech_pct)));
    return lines;
}

}
