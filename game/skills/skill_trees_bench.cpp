#include "game/content/check_reading.hpp"
#include "game/content/progression.hpp"
#include "game/skills/class_tree.hpp"
#include "game/skills/hunter_class.hpp"
#include "game/skills/learning.hpp"

#include <fmt/format.h>

#include <algorithm>
#include <set>

namespace qf {

namespace {

using TreeFault = std::function<void(std::string_view key, std::string_view fault)>;

bool one_of(std::string_view word, std::initializer_list<std::string_view> known) {
    return std::ranges::find(known, word) != known.end();
}

void check_text(const TreeFault& fault, std::string_view key, std::string_view what, const Bilingual& text,
                std::size_t longest) {
    if (text.en.empty() || text.pt.empty()) fault(key, fmt::format("its {} lacks a language", what));
    for (const std::string& written : {text.en, text.pt})
        if (utf8::length(written) > longest)
            fault(key, fmt::format("its {} \"{}\" is longer than {} characters", what, written, longest));
}

// --- one skill ---

void check_numbers(const TreeFault& fault, const SkillDef& def) {
    struct Limit {
        Param key;
        float least, most;
    };
    static constexpr Limit limits[] = {
        {Param::cd, 1, 60},       {Param::mult, 0.3f, 12},      {Param::arc_deg, 10, 360},
        {Param::reach, 1, 8},     {Param::range, 2, 14},        {Param::radius, 0.5f, 6},
        {Param::dist, 1, 10},     {Param::count, 1, 9},         {Param::spread_deg, 1, 120},
        {Param::speed, 6, 40},    {Param::lifetime, 0.3f, 2},   {Param::jumps, 1, 9},
        {Param::arc_hops, 1, 4},  {Param::crit_bonus, 0, 0.5f}, {Param::delay, 0.2f, 1.5f},
        {Param::duration, 2, 20}, {Param::dps_mult, 0.1f, 2},   {Param::finish_mult, 1, 3},
    };
    for (const Limit& limit : limits) {
        const auto& value = def.params[limit.key];
        if (value && (*value < limit.least || *value > limit.most))
            fault(def.id, fmt::format("{} {} is outside {} to {}", word_of(limit.key), *value, limit.least,
                                      limit.most));
    }
    for (auto [status, bonus] : def.bonus_vs)
        if (bonus <= 1 || bonus > 2) fault(def.id, fmt::format("bonus_vs {} is {}", word_of(status), bonus));
}

// The numbers that a skill must have, even if there are defaults for them.
std::vector<Param> required_params(const SkillDef& def) {
    std::vector<Param> needed{Param::cd};
    if (def.kind != SkillKind::buff && def.kind != SkillKind::field) needed.push_back(Param::mult);
    if (def.kind == SkillKind::buff || def.kind == SkillKind::field) needed.push_back(Param::duration);
    if (def.kind == SkillKind::ground_burst)
        needed.insert(needed.end(), {Param::range, Param::radius, Param::delay});
    if (def.kind == SkillKind::melee_sequence)
        needed.insert(needed.end(),
                      {Param::reach, Param::radius, Param::impact_interval, Param::finish_mult});
    if (def.params.pattern == SkillPattern::runic_combo) needed.push_back(Param::arc_deg);
    if (def.params.pattern == SkillPattern::fire_relay)
        needed.insert(needed.end(), {Param::range, Param::reach, Param::arc_deg, Param::jumps});
    if (def.params.echo_status) needed.insert(needed.end(), {Param::echo_radius, Param::echo_mult});
    return needed;
}

bool pattern_fits(const SkillDef& def) {
    if (!def.params.pattern) return def.kind != SkillKind::melee_sequence;
    switch (*def.params.pattern) {
        case SkillPattern::line_strike:
        case SkillPattern::crosscut: return def.kind == SkillKind::melee_arc || def.kind == SkillKind::cone;
        case SkillPattern::leap_slam: return def.kind == SkillKind::dash_strike;
        case SkillPattern::fire_relay: return def.kind == SkillKind::chain;
        case SkillPattern::omnislash:
        case SkillPattern::runic_combo: return def.kind == SkillKind::melee_sequence;
    }
    return false;
}

void check_words(const TreeFault& fault, const SkillDef& def) {
    const SkillParams& params = def.params;
    if (params.element == Element::none) fault(def.id, "has no element");
    if (!pattern_fits(def)) fault(def.id, "has a pattern that doesn't fit its kind");
    for (const std::string& terrain : {params.terrain_cast, def.legendary_terrain_cast})
        if (!one_of(terrain,
                    {"", "meteor", "meteor_legend", "lightning", "tsunami", "tornado", "sear", "frost"}))
            fault(def.id, "casts an unknown terrain");
    if (params.advanced_fx &&
        !one_of(word_of(params.element), {"steel", "frost", "ember", "storm", "arcane", "violet"}))
        fault(def.id, "has an advanced look that cannot be drawn");
    if (!one_of(params.form, {"", "colossus", "pyre", "rime", "eclipse", "double"}))
        fault(def.id, "has an unknown form");
    if (def.kind == SkillKind::field && !one_of(params.field_kind, {"fire", "mire", "frost", "earth"}))
        fault(def.id, "makes an unknown field");
}

// A legend spreads over more ground while its caster grows: each foe may take a smaller share of a hit, but
// never less damage.
void check_legend(const TreeFault& fault, const SkillDef& def) {
    using namespace progression;
    if (!def.world_legend) return;
    const double caster_grows = curve(level_cap) / curve(mastery_start);
    for (std::size_t i = 0; i < words<Param>.size(); ++i) {
        const auto& legend = (*def.world_legend)[Param(i)];
        const auto& grown = def.params[Param(i)];
        if (legend && !grown)
            fault(def.id, fmt::format("its legend changes {}, which it doesn't have", words<Param>[i]));
        if (legend && grown && *legend * (Param(i) == Param::mult ? caster_grows : 1) <= *grown)
            fault(def.id, fmt::format("its legend adds no {}", words<Param>[i]));
    }
}

void check_active(const TreeFault& fault, const SkillDef& def) {
    if (def.kind == SkillKind::none) fault(def.id, "is active but has no kind");
    for (Param key : required_params(def))
        if (!def.params[key]) fault(def.id, fmt::format("needs {}", word_of(key)));
    if (def.kind == SkillKind::buff && !def.params.mults) fault(def.id, "changes nothing while it lasts");
    check_numbers(fault, def);
    check_words(fault, def);
    check_legend(fault, def);
}

void check_node(const TreeFault& fault, const ClassTree& tree, const SkillDef& def) {
    check_text(fault, def.id, "name", def.name, 30);
    check_text(fault, def.id, "description", def.desc, 150);
    if (def.synergy != Bilingual()) check_text(fault, def.id, "synergy", def.synergy, 130);
    if (def.is_active())
        check_active(fault, def);
    else if (def.stat_mods.empty() && !def.attack_burn && def.projectile_ranks.empty() && def.cost > 0)
        fault(def.id, "costs points and gives nothing");
    if ((def.charge_gain > 0 || def.charge_spend) && !tree.charge())
        fault(def.id, "uses a charge that its class does not have");

    for (const std::string& id : def.requires_) {
        const SkillDef* needed = tree.find(id);
        if (!needed)
            fault(def.id, "requires " + id + ", which isn't in its class's tree");
        else if (needed->min_level > def.min_level)
            fault(def.id, "requires " + id + ", which comes later");
        else if (needed >= &def && def.specialization.empty())
            fault(def.id, "requires " + id + ", which is below it");
    }
}

// --- one class ---

// Resistance and the number of projectiles are capped: points must have somewhere else to go.
bool always_wanted(const SkillDef& node) {
    using enum SkillStat;
    auto gives = [](const StatMod& mod) {
        return mod.value > 0 && (mod.stat == hp_pct || mod.stat == damage_pct || mod.stat == crit_damage);
    };
    return node.ranked && std::ranges::any_of(node.stat_mods, gives) &&
           std::ranges::none_of(node.stat_mods, [](const StatMod& mod) { return mod.value < 0; });
}

void check_specialization(const TreeFault& fault, const ClassBranch& branch) {
    const SkillDef& root = branch.nodes.front();
    if (root.id != branch.specialization || root.cost != 3 || root.min_level != 35 ||
        root.requires_.empty() || root.stat_mods.empty())
        fault(branch.specialization,
              "is not a valid root: needs cost 3, level 35, a prerequisite and an effect");
    if (std::ranges::none_of(branch.nodes, always_wanted))
        fault(branch.specialization, "has no ranks that are always useful");
    for (const SkillDef& node : branch.nodes) {
        if (node.specialization != branch.specialization) fault(node.id, "names another specialization");
        check_text(fault, node.id, "short name", node.short_name, 14);
        for (const StatMod& mod : node.stat_mods)
            if (&node != &root) check_text(fault, node.id, "effect", mod.name, 24);
    }
}

void check_advanced(const TreeFault& fault, const ClassTree& tree, const ClassBranch& branch) {
    static constexpr int levels[] = {60, 80, 100, 85, 95};
    const SkillDef* route = tree.find(branch.advanced_route);
    if (!route || route->specialization != route->id) fault(branch.name.en, "opens no specialization");
    if (branch.nodes.size() != 5) return fault(branch.name.en, "does not have five techniques");
    int cost = 0;
    for (std::size_t i = 0; i < 5; ++i) {
        const SkillDef& node = branch.nodes[i];
        cost += node.cost;
        if (!node.is_active() || node.min_level != levels[i])
            fault(node.id, fmt::format("is not the technique of level {}", levels[i]));
        if (node.advanced_title.has_value() != (i < 2))
            fault(node.id, "only the first two techniques give a title");
        if ((node.evolves == branch.nodes[1].id) != (i == 2))
            fault(node.id, "only the third technique evolves the second");
    }
    if (branch.nodes[0].requires_ != std::vector{branch.advanced_route})
        fault(branch.nodes[0].id, "must require its route");
    if (cost != 19) fault(branch.name.en, fmt::format("costs {} points, not 19", cost));
    for (const SkillCombo& combo : branch.combos) {
        check_text(fault, branch.name.en, "combo", combo.desc, 110);
        if (combo.skills.size() != 2 || !tree.find(combo.skills[0]) || !tree.find(combo.skills[1]))
            fault(branch.name.en, "has a combo of unknown skills");
    }
}

void check_class(const TreeFault& fault, const ClassTree& tree) {
    int main_cost = 0, specializations = 0, advanced = 0;
    for (const ClassBranch& branch : tree.branches()) {
        check_text(fault, branch.name.en, "name", branch.name, 34);
        if (branch.nodes.empty()) {
            fault(branch.name.en, "is empty");
            continue;
        }
        if (!branch.specialization.empty()) ++specializations, check_specialization(fault, branch);
        if (!branch.advanced_route.empty()) ++advanced, check_advanced(fault, tree, branch);
        if (!branch.in_main_tree()) continue;
        for (const SkillDef& node : branch.nodes) main_cost += node.cost;
        if (branch.nodes.size() > 1) check_text(fault, branch.name.en, "column head", branch.short_name, 9);
    }
    if (specializations != 2 || advanced != 2)
        fault("", "needs two specializations, each with its advanced route");
    if (main_cost < 36 || main_cost > 43)
        fault("", fmt::format("its main tree costs {} points, not 36 to 43", main_cost));
    if (tree.starter_loadout().size() < 2 || learning::starter_build_cost(tree, tree.starter_loadout()) < 0)
        fault("starter_loadout", "is not a possible build for a new hunter");
    if (learning::starter_skill_options(tree).size() < 3) fault("", "leaves a new hunter too little choice");
    for (const SkillDef& node : tree.nodes()) check_node(fault, tree, node);
}

void check_shared_tables(const TreeFault& fault) {
    const SkillTables& tables = skill_tables();
    for (std::string_view key : {"area", "critical", "cooldown"})
        if (!tables.find_modifier(key) || tables.find_modifier(key)->second.bonus <= 0)
            fault(key, "is missing or does nothing");
    for (const auto& [key, modifier] : tables.skill_modifiers) {
        check_text(fault, key, "name", modifier.name, 16);
        check_text(fault, key, "description", modifier.desc, 100);
    }
    for (std::string_view word : words<Status>) {
        auto status = tables.statuses.find(*from_word<Status>(word));
        if (status == tables.statuses.end())
            fault(word, "has no text");
        else
            check_text(fault, word, "name", status->second.name, 16);
    }
    const std::vector<int>& ranks = tables.mastery_rank_levels;
    if (ranks.size() != 12 || !std::ranges::is_sorted(ranks) || ranks[9] > 100 || ranks[10] != 101 ||
        ranks[11] <= 101 || ranks[11] > 106)
        fault("mastery_rank_levels", "needs ten mastery levels, prestige 1, and a prestige from 2 to 6");
}

void check_skill_trees(const bench::Report& report) {
    const std::string shared = "data/skill_trees.json";
    check_reading<SkillTables>(report, "skill_trees");
    check_shared_tables([&](auto key, auto fault) { report(shared, key, fault); });

    std::set<std::string_view> ids;
    for (std::string_view class_id : class_ids) {
        std::string name = "skill_trees/" + std::string(class_id.substr(class_id.rfind('.') + 1));
        check_reading<ClassRecord>(report, name);
        TreeFault fault = [&](auto key, auto what) { report("data/" + name + ".json", key, what); };
        check_class(fault, class_tree(class_id));
        for (const SkillDef& node : class_tree(class_id).nodes())
            if (!ids.insert(node.id).second) fault(node.id, "has an id that another node has too");
    }
}

const bench::Check skill_trees{"skill trees", check_skill_trees};

}

}
