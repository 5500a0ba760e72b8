#pragma once

#include "game/skills/skill_def.hpp"
#include "game/skills/spell_modifiers.hpp"

#include <map>
#include <span>
#include <unordered_map>
#include <vector>

// The skill trees of the six classes. Each class is one file, content/data/skill_trees/CLASS.json.
namespace qf {

// Two skills that are stronger when used one after the other.
struct SkillCombo {
    std::vector<std::string> skills;  // the opener and the skill that profits from it
    Bilingual desc;

    FIELDS(skills, desc)
};

struct BranchHead {
    Bilingual name, short_name;
    std::string specialization;  // if set: a route, named by its root. A hunter can follow only one.
    std::string advanced_route;  // if set: the route that opens this branch from level 60 on
    std::vector<SkillCombo> combos;

    bool in_main_tree() const { return specialization.empty() && advanced_route.empty(); }
};

struct BranchRecord : BranchHead {
    std::vector<SkillDef> nodes;

    FIELDS(name, short_name, specialization, advanced_route, combos, nodes)
};

struct ClassRecord {
    std::vector<BranchRecord> branches;
    std::vector<std::string> starter_loadout;
    ClassCharge charge;

    FIELDS(branches, starter_loadout, charge)
};

struct ClassBranch : BranchHead {
    std::span<const SkillDef> nodes;
};

// A class's tree, with lookups. Its nodes keep their addresses for the life of the program.
class ClassTree {
public:
    enum class Reach { stored, hunt };  // hunt: with the longer reach that skills have in a hunt
    ClassTree(const ClassRecord& record, Reach reach);
    ClassTree(const ClassTree&) = delete;

    const std::vector<SkillDef>& nodes() const { return nodes_; }  // branch by branch
    const std::vector<ClassBranch>& branches() const { return branches_; }
    const std::vector<std::string>& starter_loadout() const { return starter_loadout_; }
    // Returns null if the class has none.
    const ClassCharge* charge() const { return charge_.name.en.empty() ? nullptr : &charge_; }
    const SkillDef* find(std::string_view id) const;
    const SkillDef* evolution_of(std::string_view id) const;  // null if it never evolves

private:
    std::vector<SkillDef> nodes_;
    std::vector<ClassBranch> branches_;
    std::unordered_map<std::string_view, const SkillDef*> by_id_, evolutions_;
    std::vector<std::string> starter_loadout_;
    ClassCharge charge_;
};

// Returns an empty tree for a class without one, such as an unknown class from a save.
const ClassTree& class_tree(std::string_view class_id, ClassTree::Reach reach = ClassTree::Reach::hunt);
const SkillDef* find_skill(std::string_view id);  // of any class; null if there is none

struct StatusText {
    Bilingual name, desc;
    FIELDS(name, desc)
};

// What all classes share: content/data/skill_trees.json.
struct SkillTables {
    std::vector<ModifierOption> skill_modifiers;  // in the order that players see
    // The level that each rank of a ranked node requires; above 100: a prestige rank.
    std::vector<int> mastery_rank_levels;
    std::map<Status, StatusText> statuses;

    const ModifierOption* find_modifier(std::string_view key) const;

    FIELDS(skill_modifiers, mastery_rank_levels, statuses)
};
const SkillTables& skill_tables();

}
