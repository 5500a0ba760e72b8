#include "game/skills/class_tree.hpp"

#include "game/content/load.hpp"
#include "game/skills/hunter_class.hpp"
#include "game/skills/spell_modifiers.hpp"

#include <algorithm>

namespace qf {

ClassTree::ClassTree(const ClassRecord& record, Reach reach)
    : starter_loadout_(record.starter_loadout), charge_(record.charge) {
    std::size_t count = 0;
    for (const BranchRecord& branch : record.branches) count += branch.nodes.size();
    nodes_.reserve(count);  // branches and lookups point into the vector
    for (const BranchRecord& branch : record.branches) {
        const SkillDef* first = nodes_.data() + nodes_.size();
        for (const SkillDef& authored : branch.nodes) {
            SkillDef& node =
                nodes_.emplace_back(reach == Reach::hunt ? spell_modifiers::for_hunt(authored) : authored);
            node.advanced_route = branch.advanced_route;
            by_id_[node.id] = &node;
            if (!branch.advanced_route.empty() && !node.evolves.empty()) evolutions_[node.evolves] = &node;
        }
        branches_.push_back({branch, {first, branch.nodes.size()}});
    }
}

const SkillDef* ClassTree::find(std::string_view id) const {
    auto found = by_id_.find(id);
    return found == by_id_.end() ? nullptr : found->second;
}

const SkillDef* ClassTree::evolution_of(std::string_view id) const {
    auto found = evolutions_.find(id);
    return found == evolutions_.end() ? nullptr : found->second;
}

namespace {

struct BothReaches {
    ClassTree stored, hunt;
    explicit BothReaches(const ClassRecord& record)
        : stored(record, ClassTree::Reach::stored), hunt(record, ClassTree::Reach::hunt) {}
};

std::map<std::string_view, BothReaches> load_class_trees() {
    std::map<std::string_view, BothReaches> trees;
    for (std::string_view id : class_ids) {
        std::string file = "skill_trees/" + std::string(id.substr(id.rfind('.') + 1));
        trees.try_emplace(id, load_content<ClassRecord>(file));
    }
    return trees;
}

}

const ClassTree& class_tree(std::string_view class_id, ClassTree::Reach reach) {
    static const std::map<std::string_view, BothReaches> trees = load_class_trees();
    static const ClassTree none({}, ClassTree::Reach::stored);
    auto found = trees.find(class_id);
    if (found == trees.end()) return none;
    return reach == ClassTree::Reach::hunt ? found->second.hunt : found->second.stored;
}

const SkillDef* find_skill(std::string_view id) {
    for (std::string_view class_id : class_ids)
        if (const SkillDef* skill = class_tree(class_id).find(id)) return skill;
    return nullptr;
}

const ModifierOption* SkillTables::find_modifier(std::string_view key) const {
    auto found = std::ranges::find(skill_modifiers, key, &ModifierOption::first);
    return found == skill_modifiers.end() ? nullptr : &*found;
}

const SkillTables& skill_tables() {
    static const SkillTables tables = load_content<SkillTables>("skill_trees");
    return tables;
}

}
