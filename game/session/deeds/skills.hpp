#pragma once

#include "game/session/session.hpp"

// What players do with their skills and their mastery.
namespace qf::deeds {

bool learn_node(Session& session, std::string_view id, int cost = 1);
bool assign_skill(Session& session, int slot, std::string_view id);
bool set_skill_modifier(Session& session, std::string_view id, std::string_view key);
bool discover_world_spell(Session& session, const RewardSkillRecord& spell);
bool inscribe_alchemical_skill(Session& session, std::string_view base_id, std::string_view recipe_id);

std::optional<mastery::Gain> record_mastery_kill(Session& session, int credit = 1);
bool reset_specialization(Session& session);
inline constexpr int tree_retrain_gold = 25;
bool retrain_tree(Session& session, int expected_refund);  // the refund that the player was shown

}
