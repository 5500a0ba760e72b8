#pragma once

#include "game/skills/learning.hpp"

// Mastery levels and prestige, which come from kills after level 60, ranks in one specialization, and refunds
// of points. A refused call changes nothing.
namespace qf::mastery {

int level(const HunterSkills& skills, int hunter_level);  // the hunter's own level below 60
int prestige(const HunterSkills& skills);

// Counts a kill by a hunter of level 60 or above, and adds the points. Returns a gain only if it brings a new
// level or prestige rank.
struct Gain {
    int level, prestige, points;
};
std::optional<Gain> record_kill(HunterSkills& skills, int hunter_level, int credit = 1);

// --- ranks ---

int rank(const HunterSkills& skills, std::string_view id);
int rank_limit(const SkillDef& node);
int requirement(const SkillDef& node, int rank);  // mastery level, or prestige rank + 100
bool requirement_met(const HunterSkills& skills, int hunter_level, int requirement);
bool can_buy_rank(const HunterSkills& skills, const Learner& learner, const SkillDef& node);
bool buy_rank(HunterSkills& skills, const Learner& learner, const SkillDef& node);

// Returns the root of the only route in which a hunter has ranks, or "".
std::string_view active_specialization(const HunterSkills& skills, const Learner& learner);

ProjectileMastery projectile_effect(const SkillDef& node, int rank);
ProjectileMastery projectiles(const HunterSkills& skills, const Learner& learner);

// --- refunding points ---

int specialization_refund(const HunterSkills& skills, const Learner& learner);
bool reset_specialization(HunterSkills& skills, const Learner& learner);
int tree_retrain_refund(const HunterSkills& skills, const Learner& learner);
void retrain_tree(HunterSkills& skills, const Learner& learner);  // the caller charges the price

// --- reading a save ---

// Old saves have a level of 60 or more without the kills that lead to it.
struct SavedProgression {
    int level, mastery_kills, attribute_points;
};
SavedProgression saved_progression(int saved_level, std::optional<int> saved_kills);

// The learned nodes must be loaded already. Drops or lowers ranks that this hunter couldn't have bought.
void load(HunterSkills& skills, const Learner& learner, const MasteryRecord& saved, int kills);

}
