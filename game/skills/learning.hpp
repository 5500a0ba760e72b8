#pragma once

#include "game/skills/hunter_skills.hpp"

// Learning nodes, and assigning skills to slots. A refused call changes nothing.
namespace qf {

class ClassTree;

// What the rules need to know about the hunter whose skills these are.
struct Learner {
    const ClassTree& tree;
    int level;
    Learner(std::string_view class_id, int level);
};

namespace learning {

// Finds a node of the class's tree, a reward skill or an alchemical variant. Returns null for unknown ids.
const SkillDef* skill_def(const HunterSkills& skills, const Learner& learner, std::string_view id);

// These differ on purpose: free nodes, which aren't listed in `learned_nodes`, only count for `def_learned`.
bool def_learned(const HunterSkills& skills, const Learner& learner, const SkillDef& def);
bool node_learned(const HunterSkills& skills, const Learner& learner, std::string_view id);
bool prerequisites_met(const HunterSkills& skills, const Learner& learner, const SkillDef& def);

// What a hunter can do with a node, and what is missing.
struct NodeState {
    bool learned = false, level_met = false, affordable = false, has_price = false;
    std::vector<std::string> missing;  // nodes that must be learned first

    bool reachable() const { return !learned && missing.empty() && level_met && has_price; }
    bool learnable() const { return reachable() && affordable; }
};
NodeState node_state(const HunterSkills& skills, const Learner& learner, const SkillDef& def);

// All unspent points if they can buy something, otherwise 0, so that reminders don't ask for the impossible.
int points_to_spend(const HunterSkills& skills, const Learner& learner);

// `cost` is what the player was shown. A specialization node gains a rank.
bool learn_node(HunterSkills& skills, const Learner& learner, std::string_view id, int cost = 1);

// "" clears the slot. A skill and its variants never occupy two slots.
bool assign_skill(HunterSkills& skills, const Learner& learner, int slot, std::string_view id);

// --- the first skills of a new hunter ---

std::vector<const SkillDef*> starter_skill_options(const ClassTree& tree);
int starter_build_cost(const ClassTree& tree, std::span<const std::string> starter);  // -1 if not allowed
bool equip_starter_loadout(HunterSkills& skills, const Learner& learner,
                           std::span<const std::string> starter = {});
bool is_starter_root(const HunterSkills& skills, const Learner& learner, std::string_view id);

// --- advanced routes, and the Veilblade's reaper path ---

std::string current_advanced_skill(const HunterSkills& skills, const Learner& learner, std::string_view id);
inline constexpr std::array<std::string_view, 3> reaper_path{"vb_veil_reap", "vb_crimson_bolt",
                                                             "vb_azure_chain"};
int reaper_rank(const HunterSkills& skills, const Learner& learner);  // 0 to 3

// Null until the hunter has earned the title.
const Bilingual* advanced_class_title(const HunterSkills& skills, const Learner& learner);
const Bilingual* reaper_title(const HunterSkills& skills, const Learner& learner);

}

}
