#include "screens/panels/skill_card.hpp"

#include "engine/ui/containers.hpp"
#include "game/content/progression.hpp"
#include "game/hunter/ground_aim.hpp"
#include "game/items/item_texts.hpp"
#include "game/skills/class_tree.hpp"
#include "game/skills/mastery.hpp"
#include "game/skills/projectile_arcs.hpp"
#include "screens/panels/skill_icon.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>
#include <fmt/ranges.h>

namespace qf::skill_card {

using namespace ui;
using namespace theme;
using lang::pick;
using lang::t;

namespace {

constexpr std::string_view between_facts = " · ";

std::string rounded(double number) { return lang::decimal(std::round(number * 10) / 10); }
std::string joined(const std::vector<std::string>& facts) {
    return fmt::format("{}", fmt::join(facts, between_facts));
}
std::string signed_number(double number) { return (number < 0 ? "−" : "+") + rounded(std::abs(number)); }

std::string_view status_name(Status status) {
    auto found = skill_tables().statuses.find(status);
    return found == skill_tables().statuses.end() ? word_of(status) : pick(found->second.name);
}
std::string status_tip(Status status) {
    auto found = skill_tables().statuses.find(status);
    return found == skill_tables().statuses.end() ? "" : pick(found->second.desc);
}

// --- the numbers of a cast ---

// The number of projectiles or strikes per press.
int thrown(const SkillDef& skill) {
    if (skill.kind == SkillKind::projectile) return projectile_arcs::primary_count(skill);
    return skill.kind == SkillKind::ground_burst ? std::min(static_cast<int>(skill.number(Param::count)), 3)
                                                 : 1;
}

void add_damage(std::vector<std::string>& facts, const HunterStats& stats, const SkillDef& skill) {
    auto whole = [](float damage) { return std::llround(damage); };
    const float blow = stats.damage_of(skill);
    if (skill.kind == SkillKind::melee_sequence)
        facts.push_back(t("cp_melee_sequence_damage", whole(blow), whole(blow),
                          whole(blow * skill.number(Param::finish_mult))));
    else if (skill.kind == SkillKind::field)
        facts.push_back(
            t("cp_field_damage", whole(stats.damage_of(skill.number(Param::dps_mult), Power::spell))));
    else if (skill.kind != SkillKind::buff)
        facts.push_back(t(thrown(skill) > 1 ? "cp_dmg_each" : "cp_dmg", whole(blow)));
}

void add_boons(std::vector<std::string>& facts, const BuffMults& mults) {
    auto add = [&](std::string_view stat, float share) {
        if (std::abs(share) > 0.001f)
            facts.push_back(t(fmt::format("gives.{}", stat), signed_number(100 * share)));
    };
    add("damage_pct", mults.damage - 1);
    add("move_speed", mults.move - 1);
    add("attack_speed", mults.attack_speed - 1);
    add("armor_pct", mults.armor - 1);
    add("blood_leech_pct", mults.leech);
}

void add_reach(std::vector<std::string>& facts, const SkillDef& skill) {
    const CastGeometry shape = ground_aim::shape(skill);
    if (shape.reach > 0) facts.push_back(t("cp_skill_reach", rounded(shape.reach / tile_size)));
    const bool grows = skill.world_legend || shape.reach <= 0;
    if (grows && shape.radius > 0) facts.push_back(t("cp_live_radius", rounded(shape.radius / tile_size)));
}

void add_shots(std::vector<std::string>& facts, const SkillDef& skill) {
    if (skill.kind != SkillKind::projectile) return;
    if (const int count = thrown(skill); count > 1) facts.push_back(t("cp_projectile_count", count));
    if (const float forks = skill.number(Param::mastery_forks); forks > 0)
        facts.push_back(t("cp_mastery_forks", static_cast<int>(forks)));
    if (const float chains = skill.number(Param::mastery_chains); chains > 0)
        facts.push_back(t("cp_mastery_chains", static_cast<int>(chains)));
}

// The area that the skill covers.
void add_geometry(std::vector<std::string>& facts, const SkillDef& skill) {
    auto number = [&](Param key) { return rounded(skill.number(key)); };
    const std::optional<SkillPattern> pattern = skill.params.pattern;
    if (pattern == SkillPattern::leap_slam)
        facts.push_back(t("cp_leap_geometry", number(Param::dist), number(Param::radius)));
    else if (pattern == SkillPattern::fire_relay)
        facts.push_back(t("cp_relay_geometry", number(Param::range), number(Param::reach)));
    else if (pattern == SkillPattern::line_strike)
        facts.push_back(
            t("cp_line_geometry", number(Param::reach), rounded(2 * skill.number(Param::radius))));
    else if (skill.kind == SkillKind::ground_burst) {
        facts.push_back(
            t("cp_ground_burst_geometry", number(Param::range), number(Param::radius), number(Param::delay)));
        if (skill.number(Param::impact_interval) > 0)
            facts.push_back(t("cp_ground_burst_interval", number(Param::impact_interval)));
    } else if (skill.kind == SkillKind::melee_sequence)
        facts.push_back(t("cp_melee_sequence_geometry", number(Param::reach), number(Param::radius),
                          number(Param::impact_interval)));
    else {
        add_reach(facts, skill);
        if (skill.number(Param::reach) > 0 && skill.number(Param::arc_deg) > 0)
            facts.push_back(t("cp_deg", std::lround(skill.number(Param::arc_deg))));
    }
}

// --- elements, statuses and charge ---

void add_element(Control& chips, const SkillDef& skill) {
    if (skill.params.element == Element::none || !skill.params.form.empty()) return;
    const std::string_view element = lang::term("elem", word_of(skill.params.element));
    add_chip(chips, element, skill_accent(skill), t("elem_damage", element));
}

void add_chips(Control& rows, const BuildSource& hunter, const HunterStats& stats, const SkillDef& skill,
               Length length) {
    auto& chips = rows.add<Flow>(3, 2);
    if (length == Length::whole) add_element(chips, skill);
    for (Status status : skill.applies) {
        std::string text(status_name(status));
        if (const float dps = stats.status_dps(status); dps > 0)
            text = t("cp_status_dps", text, std::lround(dps));
        add_chip(chips, text, status_colour(status),
                 t("cp_status_tip", status_tip(status), rounded(status_seconds(status))));
    }
    for (const auto& [status, bonus] : skill.bonus_vs)
        add_chip(chips, t("cp_x_vs", lang::decimal(bonus), t(fmt::format("vs.{}", word_of(status)))),
                 status_colour(status), t("cp_bonus_tip", status_name(status)));
    for (Status status : skill.consumes)
        add_chip(chips, t("cp_consumes", status_name(status)), status_colour(status), t("cp_consumes_tip"));
    if (const ClassCharge* charge = class_tree(hunter.class_id()).charge()) {
        if (skill.charge_gain > 0)
            add_chip(chips, fmt::format("◈ +{} {}", skill.charge_gain, pick(charge->name)), magic,
                     pick(charge->desc));
        if (skill.charge_spend)
            add_chip(chips, t("cp_charge_spend", pick(charge->name), std::lround(100 * charge->per_stack)),
                     magic, pick(charge->desc));
    }
    if (chips.children().empty()) chips.remove();
}

// --- the effects of a passive ---

struct StatRow {
    std::string_view title;
    double DerivedStats::* value;
    double scale;  // 100 for shares, which are shown as percentages
};
constexpr StatRow stat_rows[]{
    {"now_max_hp", &DerivedStats::max_hp, 1},
    {"now_attack", &DerivedStats::basic_attack_damage, 1},
    {"now_spells", &DerivedStats::spell_damage, 1},
    {"now_crit_chance", &DerivedStats::crit_chance, 100},
    {"now_crit_damage", &DerivedStats::crit_mult, 100},
    {"now_move_speed", &DerivedStats::move_speed_mult, 100},
    {"now_attack_speed", &DerivedStats::attack_speed_mult, 100},
    {"now_cooldowns", &DerivedStats::cdr_mult, 100},
    {"now_leech", &DerivedStats::leech_pct, 100},
    {"now_armor", &DerivedStats::armor, 1},
    {"now_resist", &DerivedStats::resist_pct, 100},
    {"now_status_resist", &DerivedStats::status_resist_pct, 100},
};

Label& line(Control& rows, std::string_view text, Color color) {
    return rows.add<Label>(text).wrapped().color(color);
}

std::string legend_of(const WorldLegend& legend) {
    const std::string text = t("cp_world_legend_mastery", progression::mastery_cap);
    const auto& radius = legend[Param::radius];
    return radius ? text + t("cp_world_legend_radius", rounded(*radius)) : text;
}

void add_passive(Control& rows, const BuildSource& hunter, const SkillDef& node) {
    if (node.attack_burn) line(rows, items::attack_burn_text(*node.attack_burn), good);
    if (!node.basic_attack_attribute.empty()) line(rows, t("cp_attack_by_intellect"), good);
    if (!node.stat_mods.empty()) line(rows, gains(node), pale).named("PassiveGains");
    if (hunter.def_learned(node)) return;
    for (const std::string& change : changes(hunter, node)) line(rows, change, lumen);
}

}

Label& add_chip(Control& row, std::string_view text, Color color, std::string_view tip) {
    return row.add<Panel>()
        .restyle([&](Look& look) { look.all_boxes(chip_box(color)); })
        .tooltip(tip)
        .add<Label>(text)
        .color(color.mixed(Color(1, 1, 1), 0.35f));
}

std::string description(const SkillDef& skill) {
    const SkillParams& params = skill.params;
    const std::string duration = rounded(skill.number(Param::duration));
    const int count = thrown(skill);
    switch (skill.kind) {
        case SkillKind::projectile:
            if (count > 1)
                return t(projectile_arcs::hits_once(params) ? "does.volley_once" : "does.volley", count);
            break;
        case SkillKind::chain: return t("does.chain", static_cast<int>(skill.number(Param::jumps)));
        case SkillKind::buff: return t(params.form.empty() ? "does.buff" : "does.form", duration);
        case SkillKind::field: return t("does.field", duration);
        case SkillKind::ground_burst:
            return count > 1 ? t("does.bursts", count)
                             : t("does.ground_burst", rounded(skill.number(Param::delay)));
        default: break;
    }
    return std::string(
        t(fmt::format("does.{}", params.pattern ? word_of(*params.pattern) : word_of(skill.kind))));
}

std::string numbers(const HunterStats& stats, const SkillDef& skill, Length length) {
    std::vector<std::string> facts;
    add_damage(facts, stats, skill);
    if (skill.params.mults) add_boons(facts, *skill.params.mults);
    if (skill.legendary_cast) facts.emplace_back(t("cp_world_legend"));
    if (length == Length::brief) {
        add_reach(facts, skill);
    } else {
        add_shots(facts, skill);
        add_geometry(facts, skill);
        if (const auto& bonus = skill.params[Param::crit_bonus])
            facts.push_back(t("cp_modifier_crit_value",
                              std::lround(100 * glm::clamp(stats.crit_chance + *bonus, 0.0f, 1.0f))));
    }
    facts.push_back(t("cp_cd", rounded(stats.cooldown_of(skill))));
    return joined(facts);
}

std::string gains(const SkillDef& node, int rank) {
    std::vector<std::string> facts;
    for (const StatMod& mod : node.stat_mods)
        facts.push_back(t(fmt::format("gives.{}", word_of(mod.stat)),
                          signed_number(mod.value * static_cast<float>(rank))));
    ProjectileMastery shots = mastery::projectile_effect(node, rank);
    for (ProjectileMode mode : {ProjectileMode::forks, ProjectileMode::chains, ProjectileMode::volley})
        if (shots[mode] > 0) facts.push_back(t(fmt::format("cp_mastery_{}", word_of(mode)), shots[mode]));
    return joined(facts);
}

std::vector<std::string> changes(const BuildSource& hunter, const SkillDef& node) {
    return changes(stats::compute(hunter),
                   stats::compute(hunter, hunter.equipment(), hunter.attributes(), &node));
}

std::vector<std::string> changes(const DerivedStats& now, const DerivedStats& then) {
    std::vector<std::string> lines;
    for (const StatRow& row : stat_rows) {
        const std::string before = rounded(now.*row.value * row.scale),
                          after = rounded(then.*row.value * row.scale);
        if (before != after) lines.push_back(t(row.title, before, after));
    }
    return lines;
}

std::string tooltip(const BuildSource& hunter, const HunterStats& stats, const SkillDef& node) {
    std::string text = pick(node.name);
    if (node.is_active()) {
        const SkillRef as_cast = hunter.effective_skill_def(node, stats.cdr_mult);
        text += "\n" + description(*as_cast) + "\n" + numbers(stats, *as_cast, Length::brief);
    } else if (const std::string given = gains(node); !given.empty()) {
        text += "\n" + given;
    }
    return text + "\n" + t("cp_min_level", node.min_level, node.cost);
}

void add(Control& rows, const BuildSource& hunter, const HunterStats& stats, const SkillDef& node,
         Length length) {
    if (node.is_active()) {
        const SkillRef as_cast = hunter.effective_skill_def(node, stats.cdr_mult);
        line(rows, description(*as_cast), pale).named("SkillInWords");
        line(rows, numbers(stats, *as_cast, length), lumen).named("SkillSummary");
        add_chips(rows, hunter, stats, *as_cast, length);
    } else {
        add_passive(rows, hunter, node);
    }
    if (length == Length::brief) return;
    if (node.world_legend) line(rows, legend_of(*node.world_legend), good);
    if (!pick(node.synergy).empty()) line(rows, "⟡ " + pick(node.synergy), good);
    line(rows, pick(node.desc), dim).named("Description");
}

}
