#pragma once

#include "game/session/session.hpp"

// The goals of players, and the rewards for them.
namespace qf::deeds {

void record_hunt_annals(Session& session, const annals::Event& event);
bool select_hunt_title(Session& session, std::string_view achievement);  // "": none
bool advance_contract(Session& session, std::string_view expected_id);   // accepts it, or claims its reward
bool accept_endgame_contract(Session& session, std::string_view id);
contracts::EndgamePay claim_endgame_contract(Session& session, std::string_view id, std::string_view boss_id);
void record_myth_boss(Session& session, std::string_view id);
bool record_giant_defeat(Session& session, std::string_view species);
void begin_army_contract(Session& session);  // makes the next hunt its battle
bool take_army_battle(Session& session);     // true if this hunt is the battle; resets it

// --- discoveries ---

void record_hunt_discovery(Session& session, std::string_view id);
DiscoveryQuestAnswer accept_discovery_quest(Session& session, std::string_view id);
DiscoveryQuestAnswer claim_discovery_quest(Session& session, std::string_view id);
bool use_discovery_potion(Session& session, std::int64_t uid);
double take_discovery_ward(Session& session);

// --- rivals ---

RivalClaim claim_rival_hunter(Session& session, std::string_view hunter_id,
                              const RewardSkillRecord* weekly = nullptr);

}
