#include "game/skills/learning.hpp"

#include "game/skills/class_tree.hpp"
#include "game/skills/mastery.hpp"

#include <algorithm>

namespace qf {

Learner::Learner(std::string_view class_id, int level) : tree(qf::class_tree(class_id)), level(level) {}

}

namespace qf::learning {

static bool listed(const HunterSkills& skills, std::string_view id) {
    return std::ranges::find(skills.learned_nodes, id) != skills.learned_nodes.end();
}

const SkillDef* skill_def(const HunterSkills& skills, const Learner& learner, std::string_view id) {
    if (const SkillDef* node = learner.tree.find(id)) return node;
    for (const SkillRef& skill : skills.reward_skills)
        if (skill->id == id) return skill.get();
    return nullptr;
}

bool prerequisites_met(const HunterSkills& skills, const Learner& learner, const SkillDef& def) {
    return std::ranges::all_of(def.requires_, [&](const std::string& id) {
        const SkillDef* needed = skill_def(skills, learner, id);
        return needed && def_learned(skills, learner, *needed);
    });
}

bool def_learned(const HunterSkills& skills, const Learner& learner, const SkillDef& def) {
    if (!def.alchemy_base.empty())
        return listed(skills, def.id) && node_learned(skills, learner, def.alchemy_base);
    if (!def.specialization.empty()) return mastery::rank(skills, def.id) > 0;
    if (!def.advanced_route.empty())
        return listed(skills, def.id) && learner.level >= def.min_level &&
               prerequisites_met(skills, learner, def);
    return def.cost <= 0 || listed(skills, def.id);
}

bool node_learned(const HunterSkills& skills, const Learner& learner, std::string_view id) {
    if (!listed(skills, id)) return mastery::rank(skills, id) > 0;
    const SkillDef* def = skill_def(skills, learner, id);
    if (!def) return true;
    if (!def->alchemy_base.empty()) return node_learned(skills, learner, def->alchemy_base);
    return def->advanced_route.empty() || def_learned(skills, learner, *def);
}

NodeState node_state(const HunterSkills& skills, const Learner& learner, const SkillDef& def) {
    NodeState state{.learned = def_learned(skills, learner, def),
                    .level_met = learner.level >= def.min_level,
                    .affordable = skills.skill_points >= def.cost,
                    .has_price = def.cost > 0};
    for (const std::string& id : def.requires_) {
        const SkillDef* needed = skill_def(skills, learner, id);
        if (!node_learned(skills, learner, id) && !(needed && def_learned(skills, learner, *needed)))
            state.missing.push_back(id);
    }
    return state;
}

int points_to_spend(const HunterSkills& skills, const Learner& learner) {
    if (skills.skill_points <= 0) return 0;
    const auto can_buy = [&](const SkillDef& node) {
        return node.specialization.empty() ? node_state(skills, learner, node).learnable()
                                           : mastery::can_buy_rank(skills, learner, node);
    };
    return std::ranges::any_of(learner.tree.nodes(), can_buy) ? skills.skill_points : 0;
}

// For ordinary nodes, only the panel checks level and prerequisites. Those that change the hunter more are
// checked here, too.
static bool is_guarded(const SkillDef& def) {
    return !def.params.form.empty() || def.attack_burn || !def.basic_attack_attribute.empty() ||
           !def.advanced_route.empty() || std::ranges::find(reaper_path, def.id) != reaper_path.end();
}

bool learn_node(HunterSkills& skills, const Learner& learner, std::string_view id, int cost) {
    const SkillDef* def = skill_def(skills, learner, id);
    if (!def || cost <= 0 || cost != def->cost || skills.skill_points < cost) return false;
    if (!def->specialization.empty()) return mastery::buy_rank(skills, learner, *def);
    if (listed(skills, id)) return false;
    if (is_guarded(*def) && (learner.level < def->min_level || !prerequisites_met(skills, learner, *def)))
        return false;

    skills.learned_nodes.push_back(def->id);
    skills.skill_points -= cost;
    if (!def->evolves.empty()) {
        auto slot = std::ranges::find(skills.skill_loadout, def->evolves);
        if (slot != skills.skill_loadout.end()) *slot = def->id;
    }
    return true;
}

bool assign_skill(HunterSkills& skills, const Learner& learner, int slot, std::string_view id) {
    if (slot < 0 || slot >= skill_slot_count) return false;
    std::string skill(id);
    if (const SkillDef* def = skill_def(skills, learner, id)) {
        if (!def->is_active()) return false;
        if (!def->advanced_route.empty()) {
            if (!def_learned(skills, learner, *def)) return false;
            skill = current_advanced_skill(skills, learner, id);
        }
    }
    if (!skill.empty())
        for (std::string& held : skills.skill_loadout)
            if (base_skill_id(held) == base_skill_id(skill)) held.clear();
    skills.skill_loadout[static_cast<std::size_t>(slot)] = std::move(skill);
    return true;
}

// --- the first skills of a new hunter ---

static bool may_start_with(const SkillDef& def) {
    return def.is_active() && def.min_level == 1 && def.cost > 0;
}

std::vector<const SkillDef*> starter_skill_options(const ClassTree& tree) {
    std::vector<const SkillDef*> options;
    for (const SkillDef& node : tree.nodes())
        if (may_start_with(node)) options.push_back(&node);
    return options;
}

int starter_build_cost(const ClassTree& tree, std::span<const std::string> starter) {
    int total = 0;
    for (std::size_t i = 0; i < starter.size(); ++i) {
        auto held = starter.first(i);
        auto is_held = [&](const std::string& id) {
            const SkillDef* node = tree.find(id);
            return (node && node->cost <= 0) || std::ranges::find(held, id) != held.end();
        };
        const SkillDef* node = tree.find(starter[i]);
        if (!node || !may_start_with(*node) || is_held(starter[i])) return -1;
        if (!std::ranges::all_of(node->requires_, is_held)) return -1;
        total += node->cost;
    }
    return total <= initial_skill_points ? total : -1;
}

bool equip_starter_loadout(HunterSkills& skills, const Learner& learner,
                           std::span<const std::string> starter) {
    if (starter.empty()) starter = learner.tree.starter_loadout();
    const int cost = starter_build_cost(learner.tree, starter);
    if (starter.size() < 2 || cost < 0 || skills.skill_points < cost) return false;
    for (std::size_t i = 0; i < starter.size(); ++i) {
        learn_node(skills, learner, starter[i], learner.tree.find(starter[i])->cost);
        assign_skill(skills, learner, static_cast<int>(i), starter[i]);
    }
    return true;
}

bool is_starter_root(const HunterSkills& skills, const Learner& learner, std::string_view id) {
    const SkillDef* def = skill_def(skills, learner, id);
    return id == "root_cleave" || (def && def->cost == 0);
}

// --- advanced routes, and the Veilblade's reaper path ---

std::string current_advanced_skill(const HunterSkills& skills, const Learner& learner, std::string_view id) {
    const SkillDef* evolved = learner.tree.evolution_of(id);
    return evolved && def_learned(skills, learner, *evolved) ? evolved->id : std::string(id);
}

const Bilingual* advanced_class_title(const HunterSkills& skills, const Learner& learner) {
    const std::string_view route = mastery::active_specialization(skills, learner);
    if (route.empty()) return nullptr;
    for (const ClassBranch& branch : learner.tree.branches()) {
        if (branch.advanced_route != route) continue;
        for (auto node = branch.nodes.rbegin(); node != branch.nodes.rend(); ++node)
            if (node->advanced_title && def_learned(skills, learner, *node))
                return &node->advanced_title->name;
    }
    return nullptr;
}

int reaper_rank(const HunterSkills& skills, const Learner& learner) {
    int rank = 0;
    bool at_hand = false;
    for (std::string_view id : reaper_path) {
        if (!learner.tree.find(id) || !node_learned(skills, learner, id)) break;
        ++rank;
        at_hand = at_hand ||
                  std::ranges::find(skills.skill_loadout, id, base_skill_id) != skills.skill_loadout.end();
    }
    return at_hand ? rank : 0;
}

const Bilingual* reaper_title(const HunterSkills& skills, const Learner& learner) {
    if (reaper_rank(skills, learner) == 0) return nullptr;
    for (const ClassBranch& branch : learner.tree.branches())
        if (!branch.nodes.empty() && branch.nodes.front().id == reaper_path.front()) return &branch.name;
    return nullptr;
}

}
