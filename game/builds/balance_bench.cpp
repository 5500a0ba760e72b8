#include "engine/bench/bench.hpp"
#include "game/content/progression.hpp"
#include "game/skills/effective_skill.hpp"
#include "game/skills/mastery.hpp"
#include "game/builds/trial_fight.hpp"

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
        skills.skill_points += std::min(level, mastery_start) - 1 + mastery_status(skills.mastery.kills).points;
    }

    HunterSkills skills;
    Learner learner() const { return {class_id_, level_}; }

    const std::string& class_id() const override { return class_id_; }
    int level() const override { return level_; }
    int mastery_level() const override { return mastery::level(skills, level_); }
    const Attributes& attributes() const override { return attributes_; }
    const Equipment& equipment() const override { return equipment_; }
    std::span<const SkillDef> class_tree() const override { return learner().tree.nodes(); }
    const SkillDef* skill_def(std::string_view id) const override { return learning::skill_def(skills, learner(), id); }
    bool def_learned(const SkillDef& def) const override { return learning::def_learned(skills, learner(), def); }
    bool node_learned(std::string_view id) const override { return learning::node_learned(skills, learner(), id); }
    std::span<const std::string> skill_loadout() const override { return skills.skill_loadout; }
    SkillRef effective_skill_def(const SkillDef& def, double cdr_mult) const override {
        return std::make_shared<SkillDef>(skill_as_cast(def, learning::cast_causes(skills, learner(), def.id, cdr_mult)));
    }
    std::optional<int> mastery_rank(std::string_view id) const override { return mastery::rank(skills, id); }

private:
    std::string class_id_;
    int level_;
    Attributes attributes_;
    Equipment equipment_;
};

double damage_per_second(const TrialHunter& hunter, std::span<const std::string> loadout, bool basic_attack = true) {
    TrialFighter fighter{ProtoStats::compute(hunter), hunter.learner().tree.charge(), {}};
    for (const std::string& id : loadout)
        if (!id.empty()) fighter.skills.push_back(hunter.effective_skill_def(*hunter.skill_def(id), fighter.stats.cdr_mult));
    return trial_damage_per_second(fighter, basic_attack);
}

// Puts the six learned skills at hand that do most together: the best of all for each slot, until no exchange helps.
double choose_loadout(TrialHunter& hunter) {
    std::vector<std::string> known;
    for (const SkillDef& node : hunter.class_tree())
        if (node.is_active() && hunter.def_learned(node) &&
            learning::current_advanced_skill(hunter.skills, hunter.learner(), node.id) == node.id)
            known.push_back(node.id);

    auto& loadout = hunter.skills.skill_loadout;
    double best = damage_per_second(hunter, loadout);
    for (bool better = true; better;) {
        better = false;
        for (std::string& slot : loadout) {
            for (const std::string& id : known) {
                if (std::ranges::find(loadout, id) != loadout.end()) continue;
                std::string before = std::exchange(slot, id);
                double now = damage_per_second(hunter, loadout);
                if (now > best * 1.001) best = now, better = true;
                else slot = before;
            }
        }
    }
    return best;
}

// The branches in the order in which a hunter of this route spends points: the route and its techniques, the branch that
// leads there, the rest of the tree.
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
            if ((node.ranked || !hunter.def_learned(node)) && (node.ranked || learner.level >= node.min_level) &&
                learning::prerequisites_met(hunter.skills, learner, node) &&
                learning::learn_node(hunter.skills, learner, node.id, node.cost))
                return true;
    return false;
}

TrialHunter full_build(std::string_view class_id, int level, std::string_view route) {
    TrialHunter hunter(class_id, level);
    auto order = spending_order(hunter.learner().tree, route);
    while (learn_next(hunter, order)) {}
    return hunter;
}

std::vector<std::string_view> routes(const ClassTree& tree) {
    std::vector<std::string_view> routes;
    for (const ClassBranch& branch : tree.branches())
        if (!branch.specialization.empty()) routes.push_back(branch.specialization);
    return routes;
}

constexpr int shown_levels[] = {1, 10, 30, 60, 100};

void compare_classes() {
    fmt::print("{:<12} {:<18}", "class", "build");
    for (int level : shown_levels) fmt::print("{:>9}", fmt::format("level {}", level));
    fmt::print("\n");
    std::array<double, std::size(shown_levels)> least{}, most{};
    for (std::string_view class_id : class_ids) {
        const ClassTree& tree = class_tree(class_id);
        auto row = [&](std::string_view name, auto reckon) {
            fmt::print("{:<12} {:<18}", class_id.substr(class_id.rfind('.') + 1), name);
            for (int level : shown_levels) fmt::print("{:>9.0f}", reckon(level));
            fmt::print("\n");
        };
        row("starter", [&](int level) {
            TrialHunter hunter(class_id, level);
            learning::equip_starter_loadout(hunter.skills, hunter.learner());
            return damage_per_second(hunter, hunter.skill_loadout());
        });
        std::array<double, std::size(shown_levels)> best{};
        for (std::string_view route : routes(tree)) {
            std::size_t column = 0;
            row(tree.find(route)->name.en, [&](int level) {
                TrialHunter hunter = full_build(class_id, level, route);
                double damage = choose_loadout(hunter);
                best[column] = std::max(best[column], damage);
                ++column;
                return damage;
            });
        }
        for (std::size_t i = 0; i < best.size(); ++i) {
            least[i] = least[i] == 0 ? best[i] : std::min(least[i], best[i]);
            most[i] = std::max(most[i], best[i]);
        }
    }
    fmt::print("{:<31}", "strongest class to weakest");
    for (std::size_t i = 0; i < least.size(); ++i) fmt::print("{:>9.2f}", most[i] / least[i]);
    fmt::print("\n");
}

// What each skill of a class does alone, without basic attacks, and which six do most together.
void show_class(std::string_view class_id, int level) {
    for (std::string_view route : routes(class_tree(class_id))) {
        TrialHunter hunter = full_build(class_id, level, route);
        fmt::print("{}, level {}: {:.0f} a second, {:.0f} without skills, {} points left\n",
                   class_tree(class_id).find(route)->name.en, level, choose_loadout(hunter),
                   damage_per_second(hunter, {}), hunter.skills.skill_points);
        for (const SkillDef& node : hunter.class_tree()) {
            if (!node.is_active() || !hunter.def_learned(node)) continue;
            const bool chosen = std::ranges::find(hunter.skills.skill_loadout, node.id) != hunter.skills.skill_loadout.end();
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

const bench::Command balance_command{"balance", "[CLASS] [--level 60]  damage per second of each class's builds", balance};

}

}
