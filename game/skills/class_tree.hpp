#pragma once

#include "game/skills/skill_def.hpp"

#include <span>
#include <unordered_map>

// The skill trees of the six classes. Each class is one file, content/data/skill_trees/CLASS.json.
namespace qf {

inline constexpr std::array<std::string_view, 6> class_ids{
    "core.class.reaver", "core.class.emberkin", "core.class.frostbinder",
    "core.class.mage",   "core.class.rogue",    "core.class.archer",
};

// Two techniques that are stronger one after the other.
struct SkillCombo {
    std::vector<std::string> skills;  // the opener and what it pays for
    Bilingual desc;

    static void fields(auto& field, auto& combo) {
        field("skills", combo.skills);
        field("desc", combo.desc);
    }
};

struct BranchHead {
    Bilingual name, short_name;
    std::string specialization;  // set: a route that a hunter chooses for good, named by its root
    std::string advanced_route;  // set: what the route of that root opens from level 60 on
    std::vector<SkillCombo> combos;

    bool in_main_tree() const { return specialization.empty() && advanced_route.empty(); }
};

struct BranchRecord : BranchHead {
    std::vector<SkillDef> nodes;

    static void fields(auto& field, auto& branch) {
        field("name", branch.name);
        field("short_name", branch.short_name);
        field("specialization", branch.specialization);
        field("advanced_route", branch.advanced_route);
        field("combos", branch.combos);
        field("nodes", branch.nodes);
    }
};

struct ClassRecord {
    std::vector<BranchRecord> branches;
    std::vector<std::string> starter_loadout;
    ClassCharge charge;

    static void fields(auto& field, auto& record) {
        field("branches", record.branches);
        field("starter_loadout", record.starter_loadout);
        field("charge", record.charge);
    }
};

struct ClassBranch : BranchHead {
    std::span<const SkillDef> nodes;
};

// A class's tree, ready to be asked. Its nodes stay where they are for the life of the program.
class ClassTree {
public:
    enum class Reach { stored, hunt };  // hunt: skills reach as far as they do in a hunt
    ClassTree(const ClassRecord& record, Reach reach);
    ClassTree(const ClassTree&) = delete;

    std::span<const SkillDef> nodes() const { return nodes_; }  // branch by branch
    std::span<const ClassBranch> branches() const { return branches_; }
    std::span<const std::string> starter_loadout() const { return starter_loadout_; }
    const ClassCharge& charge() const { return charge_; }
    const SkillDef* find(std::string_view id) const;
    const SkillDef* evolution_of(std::string_view id) const;  // none: the skill never evolves

private:
    std::vector<SkillDef> nodes_;
    std::vector<ClassBranch> branches_;
    std::unordered_map<std::string_view, const SkillDef*> by_id_, evolutions_;
    std::vector<std::string> starter_loadout_;
    ClassCharge charge_;
};

// A class without a tree, also one that a save made up, has an empty one.
const ClassTree& class_tree(std::string_view class_id, ClassTree::Reach reach = ClassTree::Reach::hunt);

// The one change that a player may choose for each skill.
struct SkillModifier {
    Bilingual name, desc;
    float bonus = 0, cap = 0;

    static void fields(auto& field, auto& modifier) {
        field("name", modifier.name);
        field("desc", modifier.desc);
        field("bonus", modifier.bonus);
        field("cap", modifier.cap);
    }
};

using ModifierOption = std::pair<std::string, SkillModifier>;

struct StatusText {
    Bilingual name, desc;
    static void fields(auto& field, auto& status) {
        field("name", status.name);
        field("desc", status.desc);
    }
};

// What all classes share: content/data/skill_trees.json.
struct SkillTables {
    std::vector<ModifierOption> skill_modifiers;  // in the order that players see
    std::vector<int>
        mastery_rank_levels;  // what each rank of a ranked node needs; above 100: a prestige rank
    std::map<Status, StatusText> statuses;

    const ModifierOption* find_modifier(std::string_view key) const;

    static void fields(auto& field, auto& tables) {
        field("skill_modifiers", tables.skill_modifiers);
        field("mastery_rank_levels", tables.mastery_rank_levels);
        field("statuses", tables.statuses);
    }
};
const SkillTables& skill_tables();

}
