#pragma once

#include "game/skills/learning.hpp"

// What follows after level 60: mastery levels and prestige from kills, ranks in one specialization, and
// taking points back. Every refusal changes nothing.
namespace qf::mastery {

int level(const HunterSkills& skills, int hunter_level);  // the hunter's own level below 60
int prestige(const HunterSkills& skills);

// Counts a kill of a hunter at level 60 or above. The points are already among the skill points.
// Answers only when it brings a new level or prestige rank.
struct Gain {
    int level, prestige, points;
};
std::optional<Gain> record_kill(HunterSkills& skills, int hunter_level, int credit = 1);

// --- ranks ---

int rank(const HunterSkills& skills, std::string_view id);
int rank_limit(const SkillDef& node);
int requirement(const SkillDef& node, int rank);  // a mastery level, above 100 a prestige rank; 0: none such
bool requirement_met(const HunterSkills& skills, int hunter_level, int requirement);
bool can_buy_rank(const HunterSkills& skills, const Learner& learner, const SkillDef& node);
bool buy_rank(HunterSkills& skills, const Learner& learner, const SkillDef& node);

// The root of the one route that a hunter holds ranks of, or "".
std::string_view active_specialization(const HunterSkills& skills, const Learner& learner);

ProjectileMastery projectile_effect(const SkillDef& node, int rank);
ProjectileMastery projectiles(const HunterSkills& skills, const Learner& learner);

// --- taking points back ---

int specialization_refund(const HunterSkills& skills, const Learner& learner);
bool reset_specialization(HunterSkills& skills, const Learner& learner);
int tree_retrain_refund(const HunterSkills& skills, const Learner& learner);
void retrain_tree(HunterSkills& skills, const Learner& learner);  // whoever calls it has taken the price

// --- reading a save ---

// Old saves kept a level of 60 or more without the kills that lead there.
struct SavedProgression {
    int level, mastery_kills, attribute_points;
};
SavedProgression saved_progression(int saved_level, std::optional<int> saved_kills);

// The learned nodes are already in place. Ranks that this hunter could not have bought are dropped or
// lowered.
void load(HunterSkills& skills, const Learner& learner, const MasteryRecord& saved, int kills);

}
