#pragma once

#include "game/session/flags.hpp"
#include "game/session/reward_skills.hpp"

// Contracts, discoveries, lairs and rivals: what a hunter has set out to do, and what was already rewarded.
namespace qf {

struct Contracts {
    static constexpr int dark_army_min = 16, dark_army_max = 2048;  // soldiers

    std::vector<std::string> contract_claims;
    int contract_start_kills = -1;  // the kill count when the running contract began
    int dark_army_remaining = 0;

    static void fields(auto& field, auto& contracts) {
        field("contract_claims", contracts.contract_claims);
        field("contract_start_kills", contracts.contract_start_kills);
        field("dark_army_remaining", contracts.dark_army_remaining, between(0, dark_army_max));
    }
    bool operator==(const Contracts&) const = default;
};

struct DiscoveryQuestHistory {
    int started_at = 0;  // the kill count when it was accepted
    bool claimed = false;

    static void fields(auto& field, auto& history) {
        field("started_at", history.started_at);
        field("claimed", history.claimed);
    }
    bool operator==(const DiscoveryQuestHistory&) const = default;
};

struct LairProgress {
    std::optional<bool> ordinary;                          // an ordinary run was cleared
    std::optional<std::map<std::string, bool>> quests;     // legendary rewards claimed
    std::optional<bool> rush_synced;

    static void fields(auto& field, auto& lair) {
        field("ordinary", lair.ordinary);
        field("quests", lair.quests);
        field("rush_synced", lair.rush_synced);
    }
    bool operator==(const LairProgress&) const = default;
};

struct Discoveries {
    Flags hunt_discoveries;
    std::map<std::string, DiscoveryQuestHistory> discovery_quest_history;
    int armed_discovery_ward = 0;  // percent of the next damage that it takes
    std::map<std::string, LairProgress> hunt_dungeons;
    Flags rival_hunter_claims;
    std::map<std::string, RewardSkillRecord> weekly_rival_skills;  // and world spells: no table holds them

    static void fields(auto& field, auto& discoveries) {
        field("hunt_discoveries", discoveries.hunt_discoveries);
        field("discovery_quest_history", discoveries.discovery_quest_history);
        field("armed_discovery_ward", discoveries.armed_discovery_ward, between(0, 100));
        field("hunt_dungeons", discoveries.hunt_dungeons);
        field("rival_hunter_claims", discoveries.rival_hunter_claims);
        field("weekly_rival_skills", discoveries.weekly_rival_skills);
    }
    bool operator==(const Discoveries&) const = default;
};

}
