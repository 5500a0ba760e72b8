#pragma once

#include "engine/text/lang.hpp"
#include "game/career/flags.hpp"

#include <array>
#include <cstdint>
#include <span>
#include <vector>

// The biomes that a hunter may visit, how they were earned, and the great foes defeated on the way.
namespace qf {

struct HunterState;

// --- what content says ---

WORDS(BiomeEvent, level, guarded_entrance, mob, boss, loot, dungeon, quest);

// What is known about an event, by name: {{"archetype", "brute"}, {"elite", "true"}}.
using BiomeFacts = std::vector<std::pair<std::string_view, std::string_view>>;

struct BiomeUnlockRule {
    std::string id;
    BiomeEvent event = BiomeEvent::level;
    int target = 1;                                         // a level, or the number of events
    std::map<std::string, std::vector<std::string>> match;  // fact to accepted values
    Bilingual name;                                         // level rules have a placeholder for the level

    bool matches(const BiomeFacts& facts) const;
    std::string caption() const;
    static void fields(auto& field, auto& rule) {
        field("id", rule.id);
        field("event", rule.event);
        field("target", rule.target, at_least(1));
        field("match", rule.match);
        field("name", rule.name);
    }
};

// Marks the home of a great foe, whose record in regional_legends.json has the same id.
struct RegionalEvent {
    std::string id;
    std::string discovery;  // earned by reaching its place
    FIELDS(id, discovery)
};

struct BiomeUnlockEntry {
    std::string id;
    Bilingual name;
    bool starter = false;  // open to everybody from the beginning
    std::optional<RegionalEvent> regional_event;
    std::vector<BiomeUnlockRule> rules;  // one of them is enough

    const BiomeUnlockRule* rule_of(BiomeEvent event) const;  // the first
    const BiomeUnlockRule* entrance() const { return rule_of(BiomeEvent::guarded_entrance); }
    FIELDS(id, name, starter, regional_event, rules)
};

// Foes that low-level hunters don't meet yet.
WORDS(HuntRank, elite, hag, matriarch, legendary, duologue);

struct EncounterLevels {  // The hunter's level from which on they appear
    std::map<HuntRank, int> ranks;
    std::map<std::string, int, std::less<>> normal_bundles;  // by painting; all others appear from level 1 on
    FIELDS(ranks, normal_bundles)
};

struct BiomeUnlockTable {  // hunt_biome_unlocks.json
    std::vector<BiomeUnlockEntry> biomes;
    EncounterLevels encounter_levels;
    FIELDS(biomes, encounter_levels)
};

// --- what a hunter has earned ---

struct BiomeUnlockReceipt {
    std::string rule;
    std::int64_t at = 0;  // unix seconds; 0 if granted while loading
    std::optional<std::string> entrance, guardian;

    static void fields(auto& field, auto& receipt) {
        field("rule", receipt.rule);
        field("at", receipt.at, at_least(0));
        field("entrance", receipt.entrance);
        field("guardian", receipt.guardian);
    }
    bool operator==(const BiomeUnlockReceipt&) const = default;
};

struct InteriorBossReceipt {
    std::string id;
    std::int64_t at = 0;

    static void fields(auto& field, auto& receipt) {
        field("id", receipt.id);
        field("at", receipt.at, at_least(0));
    }
    bool operator==(const InteriorBossReceipt&) const = default;
};

struct BiomeRecords {
    std::map<std::string, int> progress;  // rule to number of events
    std::map<std::string, BiomeUnlockReceipt> unlocks;
    std::vector<std::string> legacy;                             // granted to hunters of older versions
    std::map<std::string, std::int64_t> entrances;               // guarded entrance to time of victory
    std::map<std::string, InteriorBossReceipt> interior_bosses;  // by biome
    std::map<std::string, std::int64_t> myths;                   // myth boss to time of first defeat
    Flags giant_defeats;
    std::map<std::string, std::string> endgame_contracts;  // "accepted" or "claimed"
    std::int64_t fortress_assault_at = 0;
    bool fortress_reward_claimed = false;

    static void fields(auto& field, auto& biomes) {
        field("progress", biomes.progress);
        field("unlocks", biomes.unlocks);
        field("legacy", biomes.legacy);
        field("entrances", biomes.entrances);
        field("interior_bosses", biomes.interior_bosses);
        field("myths", biomes.myths);
        field("giant_defeats", biomes.giant_defeats);
        field("endgame_contracts", biomes.endgame_contracts);
        field("fortress_assault_at", biomes.fortress_assault_at, at_least(0));
        field("fortress_reward_claimed", biomes.fortress_reward_claimed);
    }
    bool operator==(const BiomeRecords&) const = default;
};

struct BiomeJournalRow {
    const BiomeUnlockEntry* biome = nullptr;
    bool unlocked = false, legacy = false;
    BiomeUnlockReceipt receipt;         // empty if the biome was never earned
    InteriorBossReceipt interior_boss;  // the first one defeated there
    std::vector<int> progress;          // of each rule, up to its target
};

namespace biomes {

// Open to hunters who were created before biomes had to be earned.
inline constexpr std::array<std::string_view, 5> pre_achievement_biomes{
    "core.biome.everbloom_wilds", "core.biome.gloamfen",      "core.biome.cinderwastes",
    "core.biome.palecrown_peaks", "core.biome.umbral_depths",
};

std::span<const BiomeUnlockEntry> biome_definitions();  // in the order of the journal
const BiomeUnlockEntry* biome_definition(std::string_view id);
std::string biome_name(std::string_view id);  // "" for unknown ids
const EncounterLevels& encounter_levels();
int hunt_rank_level(HuntRank rank);
int bundle_level(std::string_view bundle);

// Without a logged-in hunter, nearly all biomes are open.
bool is_open(const HunterState& hunter, const BiomeUnlockEntry& biome, bool logged_in = true);
std::vector<std::string> hunt_biome_pool(const HunterState& hunter, bool logged_in = true);
// The biomes of the next world. It already contains those that only need a level.
std::vector<std::string> hunt_travel_pool(const HunterState& hunter, bool logged_in = true);
std::vector<BiomeJournalRow> hunt_biome_journal(const HunterState& hunter, bool logged_in = true);
bool has_guarded_hunt_entrance(const HunterState& hunter, std::string_view entrance);

// These record an event, and return the biomes that it opened. `at` is in unix seconds.
using Opened = std::vector<const BiomeUnlockEntry*>;
Opened reach_level(HunterState& hunter, std::int64_t at);

struct Counted {
    bool any = false;  // a rule made progress
    Opened opened;
};
Counted count_event(HunterState& hunter, BiomeEvent event, const BiomeFacts& facts, std::int64_t at);

struct EntranceVictory {
    std::string_view entrance, guardian;
};
Opened record_entrance_victory(HunterState& hunter, const EntranceVictory& won, std::int64_t at);

struct InteriorVictory {
    std::string_view entrance, biome, boss;
};
// Returns false if a boss was already defeated in that biome, or if it isn't open.
bool record_interior_boss(HunterState& hunter, const InteriorVictory& won, std::int64_t at);

void sanitize(BiomeRecords& records);  // removes invalid entries

}

}
