#pragma once

#include "game/session/session.hpp"

// What players do with their companions and mounts.
namespace qf::deeds {

EggClaim claim_hunt_egg(Session& session, const PetRecord& egg);
bool rename_companion(Session& session, std::int64_t uid, std::string_view nickname);
bool companions_fight(const Session& session);  // in the running hunt; then none can be swapped or learn
bool stable_companion(Session& session, std::int64_t uid);
bool activate_companion(Session& session, std::int64_t uid);
bool tick_haven_companions(Session& session, float seconds);  // true if one has recovered
bool select_companion_skill(Session& session, std::int64_t uid, int slot, std::string_view skill);
bool credit_bond_kill(Session& session, std::int64_t uid);  // true if its bond level rose

bool select_mount(Session& session, std::int64_t uid);
bool buy_mount(Session& session, std::string_view key);
void grant_mount(Session& session, MountRecord mount);
void record_mount_duo_victory(Session& session);
bool bond_dragon(Session& session);

// In the wilds, party hosts can visit the stable master, and solo hunters are offered the first mount.
bool party_stable_available(const Session& session);
bool buy_party_mount(Session& session, std::string_view key);
bool bond_party_dragon(Session& session);
bool field_mount_quest_available(const Session& session);

// --- the first mount ---

FirstMountQuestStatus first_mount_quest_status(const Session& session);
bool accept_first_mount_quest(Session& session);
bool first_mount_quest_just_completed_objective(const Session& session);
bool claim_first_mount_quest(Session& session);

}
