#pragma once

#include "engine/base/rng.hpp"
#include "game/career/flags.hpp"
#include "game/career/rewards.hpp"

// Places found in the world send an envoy, who asks for a hunt and pays for it. Their potions reduce the
// damage of one hit.
namespace qf {

struct HunterState;

struct DiscoveryQuestHistory {
    int started_at = 0;  // the kill count when it was accepted
    bool claimed = false;
    int nth_claim = 0;  // in the order in which quests were claimed, from 1; 0: by an older version

    FIELDS(started_at, claimed, nth_claim)
    bool operator==(const DiscoveryQuestHistory&) const = default;
};

struct Discoveries {
    Flags hunt_discoveries;
    std::map<std::string, DiscoveryQuestHistory> discovery_quest_history;
    int armed_discovery_ward = 0;  // percent of the next damage that it absorbs

    static void fields(auto& field, auto& discoveries) {
        field("hunt_discoveries", discoveries.hunt_discoveries);
        field("discovery_quest_history", discoveries.discovery_quest_history);
        field("armed_discovery_ward", discoveries.armed_discovery_ward, between(0, 100));
    }
    bool operator==(const Discoveries&) const = default;
};

struct DiscoveryQuest {
    std::string id, class_id;  // empty class: for all
    std::string discovery_id;
    Bilingual name, brief, thanks, npc_name;
    int kills = 0;            // after it was accepted
    std::string target_boss;  // if set, this myth boss must have been defeated at any time
    std::vector<Reward> rewards;

    FIELDS(id, class_id, discovery_id, name, brief, thanks, npc_name, kills, target_boss, rewards)
};

struct DiscoveryTable {  // hunt_discoveries.json
    std::vector<std::string> discoveries;
    std::vector<DiscoveryQuest> quests;
    FIELDS(discoveries, quests)
};

WORDS(QuestState, unknown, locked, offered, active, ready, claimed);

struct DiscoveryQuestStatus {
    QuestState state = QuestState::unknown;
    const DiscoveryQuest* quest = nullptr;
    int kills = 0;
};

// The state after the attempt, and the reason for a refusal.
struct DiscoveryQuestAnswer : DiscoveryQuestStatus {
    std::string_view reason;  // a state, or "bag_full"
    explicit operator bool() const { return reason.empty(); }
};

namespace discoveries {

const DiscoveryTable& discovery_table();

bool record_hunt_discovery(HunterState& hunter, std::string_view discovery_id);  // true the first time
DiscoveryQuestStatus discovery_quest_status(const HunterState& hunter, std::string_view quest_id);
std::vector<const DiscoveryQuest*> hunt_discovery_quests(const HunterState& hunter);  // not yet claimed

DiscoveryQuestAnswer accept_discovery_quest(HunterState& hunter, std::string_view quest_id);
DiscoveryQuestAnswer claim_discovery_quest(HunterState& hunter, std::string_view quest_id, Rng& rng);

// Permanent rewards of claimed quests. Of each kind of cosmetic, hunters keep only the one they won last.
const CosmeticRecord* quest_cosmetic(const HunterState& hunter, std::string_view kind);
void restore_skills(HunterState& hunter);

bool use_discovery_potion(HunterState& hunter, std::int64_t uid);
double take_discovery_ward(HunterState& hunter);  // the share of the next hit that it absorbs, 0 to 1

bool discover_world_spell(HunterState& hunter, const RewardSkillRecord& spell);

}

}
