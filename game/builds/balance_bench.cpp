#include "engine/bench/bench.hpp"
#include "game/builds/trial_fight.hpp"
#include "game/content/progression.hpp"
#include "game/skills/effective_skill.hpp"
#include "game/skills/mastery.hpp"

#include <fmt/format.h>

#include <algorithm>

// "workbench balance": how the classes compare, at equal effort, against one foe that stands still.
namespace qf {

namespace {

// A hunter whose attributes are spread evenly and whose weapon is of their level.
class TrialHunter : public BuildSource {
public:
    TrialHunter(std::string_view class_id, int level) : class_id_(class_id), level_(level) {
        using namespace ProtoProgression;
        attributes_.values.fill(base_attribute + per_attribute(level));
        ItemRecord& weapon = equipment_[GearSlot::weapon];
        weapon.base_id = "trial";
        weapon.affixes.push_back({"damage", 25 * (gear_curve(level) - 1), {}, {}});
        skills.mastery.kills = kills_between_levels(mastery_start, level);
        skills.skill_points +=
            std::min(level, mastery_start) - 1 + mastery_status(skills.mastery.kills).points;
    }

    HunterSkills skills;
    Learner learner() const { return {class_id_, level_}; }

    const std::string& class_id() const override { return class_id_; }
    int level() const override { return level_; }
    int mastery_level() const override { return mastery::level(skills, level_); }
    const Attributes& attributes() const override { return attributes_; }
    const Equipment& equipment() const override { return equipment_; }
    std::span<const SkillDef> class_tree() const override { return learner().tree.nodes(); }
    const SkillDef* skill_def(std::string_view id) const override {
        return learning::skill_def(skills, learner(), id);
    }
    bool def_learned(const SkillDef& def) const override {
        return learning::def_learned(skills, learner(), def);
    }
    bool node_learned(std::string_view id) const override {
        return learning::node_learned(skills, learner(), id);
    }
    std::span<const std::string> skill_loadout() const override { return skills.skill_loadout; }
    SkillRef effective_skill_def(const SkillDef& def, double cdr_mult) const override {
        return std::make_shared<SkillDef>(
            skill_as_cast(def, learning::cast_causes(skills, learner(), def.id, cdr_mult)));
    }
    std::optional<int> mastery_rank(std::string_view id) const override { return mastery::rank(skills, id); }

private:
    std::string class_id_;
    int level_;
    Attributes attributes_;
    Equipment equipment_;
};

double damage_per_second(const TrialHunter& hunter, std::span<const std::string> loadout,
                         bool basic_attack = true) {
    TrialFighter fighter{ProtoStats::compute(hunter), hunter.learner().tree.charge(), {}};
    for (const std::string& id : loadout)
        if (!id.empty())
            fighter.skills.push_back(
                hunter.effective_skill_def(*hunter.skill_def(id), fighter.stats.cdr_mult));
    return trial_damage_per_second(fighter, basic_attack);
}

std::vector<std::string> known_actives(const TrialHunter& hunter, std::span<const SkillDef> among) {
    std::vector<std::string> known;
    for (const SkillDef& node : among)
        if (node.is_active() && hunter.def_learned(node) &&
            learning::current_advanced_skill(hunter.skills, hunter.learner(), node.id) == node.id)
            known.push_back(node.id);
    return known;
}

// Puts the six learned skills at hand that do most together: the best of all for each slot, until no exchange
// helps. The first slots may be given.
double choose_loadout(TrialHunter& hunter, std::span<const std::string> given = {}) {
    const std::vector<std::string> known = known_actives(hunter, hunter.class_tree());
    auto& loadout = hunter.skills.skill_loadout;
    loadout = {};
    std::ranges::copy(given.first(std::min(given.size(), loadout.size())), loadout.begin());
    double best = damage_per_second(hunter, loadout);
    for (bool better = true; better;) {
        better = false;
        for (std::string& slot : std::span(loadout).subspan(std::min(given.size(), loadout.size()))) {
            for (const std::string& id : known) {
                if (std::ranges::find(loadout, id) != loadout.end()) continue;
                std::string before = std::exchange(slot, id);
                double now = damage_per_second(hunter, loadout);
                if (now > best * 1.001)
                    best = now, better = true;
                else
                    slot = before;
            }
        }
    }
    return best;
}

// The branches in the order in which a hunter of this route spends points: the route and its techniques, the
// branch that leads there, the rest of the tree.
std::vector<const ClassBranch*> spending_order(const ClassTree& tree, std::string_view route) {
    const std::string& gate = tree.find(route)->requires_.front();
    auto rank = [&](const ClassBranch* branch) {
        if (branch->specialization == route) return 1;
        if (branch->advanced_route == route) return 0;
        return std::ranges::find(branch->nodes, gate, &SkillDef::id) != branch->nodes.end() ? 2 : 3;
    };
    std::vector<const ClassBranch*> order;
    for (const ClassBranch& branch : tree.branches())
        if (branch.in_main_tree() || branch.specialization == route || branch.advanced_route == route)
            order.push_back(&branch);
    std::ranges::stable_sort(order, {}, rank);
    return order;
}

bool learn_next(TrialHunter& hunter, std::span<const ClassBranch* const> order) {
    const Learner learner = hunter.learner();
    for (const ClassBranch* branch : order)
        for (const SkillDef& node : branch->nodes)
            if ((node.ranked || !hunter.def_learned(node)) &&
                (node.ranked || learner.level >= node.min_level) &&
                learning::prerequisites_met(hunter.skills, learner, node) &&
                learning::learn_node(hunter.skills, learner, node.id, node.cost))
                return true;
    return false;
}

TrialHunter full_build(std::string_view class_id, int level, std::string_view route) {
    TrialHunter hunter(class_id, level);
    auto order = spending_order(hunter.learner().tree, route);
    while (learn_next(hunter, order)) {
    }
    return hunter;
}

std::vector<std::string_view> routes(const ClassTree& tree) {
    std::vector<std::string_view> routes;
    for (const ClassBranch& branch : tree.branches())
        if (!branch.specialization.empty()) routes.push_back(branch.specialization);
    return routes;
}

constexpr int shown_levels[] = {1, 10, 30, 60, 100};
constexpr double fair_ratio = 1.35;  // the strongest class may be this much stronger than the weakest

double starter_damage(std::string_view class_id, int level) {
    TrialHunter hunter(class_id, level);
    learning::equip_starter_loadout(hunter.skills, hunter.learner());
    return damage_per_second(hunter, hunter.skill_loadout());
}

double full_damage(std::string_view class_id, int level, std::string_view route) {
    TrialHunter hunter = full_build(class_id, level, route);
    return choose_loadout(hunter);
}

double strongest_to_weakest(int level) {
    std::vector<double> best;
    for (std::string_view class_id : class_ids) {
        best.push_back(0);
        for (std::string_view route : routes(class_tree(class_id)))
            best.back() = std::max(best.back(), full_damage(class_id, level, route));
    }
    return std::ranges::max(best) / std::ranges::min(best);
}

void print_row(std::string_view name, std::string_view build, int digits, auto reckon) {
    fmt::print("{:<12} {:<16}", name, build);
    for (int level : shown_levels) fmt::print("{:>11.{}f}", reckon(level), digits);
    fmt::print("\n");
}

void compare_classes() {
    fmt::print("{:<29}", "damage a second at level");
    for (int level : shown_levels) fmt::print("{:>11}", level);
    fmt::print("\n");
    for (std::string_view class_id : class_ids) {
        std::string_view name = class_id.substr(class_id.rfind('.') + 1);
        print_row(name, "starter", 0, [&](int level) { return starter_damage(class_id, level); });
        for (std::string_view route : routes(class_tree(class_id)))
            print_row(name, class_tree(class_id).find(route)->name.en, 0,
                      [&](int level) { return full_damage(class_id, level, route); });
    }
    print_row("strongest", "to weakest", 2, strongest_to_weakest);
}

void check_balance(const bench::Report& report) {
    for (int level : shown_levels)
        if (double ratio = strongest_to_weakest(level); ratio > fair_ratio)
            report("data/skill_trees", fmt::format("level {}", level),
                   fmt::format("the strongest class does {:.2f} times what the weakest does", ratio));
}

// What is left of a build's strength when it keeps to one branch and carries all of its skills.
void show_ways(TrialHunter hunter) {
    const double best = choose_loadout(hunter);
    for (const ClassBranch& branch : hunter.learner().tree.branches()) {
        const std::vector<std::string> known = known_actives(hunter, branch.nodes);
        if (known.size() > 2)
            fmt::print("  {:<26}{:>7.0f}%\n", branch.name.en, 100 * choose_loadout(hunter, known) / best);
    }
}

// How far each branch carries, what each skill does alone, and which six do most together.
void show_class(std::string_view class_id, int level) {
    for (std::string_view route : routes(class_tree(class_id))) {
        TrialHunter hunter = full_build(class_id, level, route);
        fmt::print("{}, level {}: {:.0f} a second, {:.0f} without skills, {} points left\n",
                   class_tree(class_id).find(route)->name.en, level, choose_loadout(hunter),
                   damage_per_second(hunter, {}), hunter.skills.skill_points);
        show_ways(hunter);
        for (const SkillDef& node : hunter.class_tree()) {
            if (!node.is_active() || !hunter.def_learned(node)) continue;
            const bool chosen =
                std::ranges::find(hunter.skills.skill_loadout, node.id) != hunter.skills.skill_loadout.end();
            fmt::print("  {} {:<24}{:>8.0f}\n", chosen ? '*' : ' ', node.name.en,
                       damage_per_second(hunter, std::vector{node.id}, false));
        }
    }
}

int balance(const bench::Arguments& arguments) {
    if (arguments.words() == 0) {
        compare_classes();
        return 0;
    }
    const std::string class_id = "core.class." + arguments.word(0);
    if (class_tree(class_id).nodes().empty()) {
        fmt::print("no such class: {}\n", arguments.word(0));
        return 1;
    }
    show_class(class_id, std::clamp(static_cast<int>(arguments.number("level", 60)), 1, 100));
    return 0;
}

const bench::Command balance_command{
    "balance", "[CLASS] [--level 60]  damage per second of each class's builds", balance};
const bench::Check balance_check{"balance", check_balance};

}

}
