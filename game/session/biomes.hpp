#pragma once

#include "engine/records/fields.hpp"

#include <cstdint>

// The biomes that a hunter may meet, how they were earned, and the great foes felled on the way.
namespace qf {

// Open to hunters from before biomes had to be earned.
inline constexpr std::array<std::string_view, 5> pre_achievement_biomes{
    "core.biome.everbloom_wilds", "core.biome.gloamfen",      "core.biome.cinderwastes",
    "core.biome.palecrown_peaks", "core.biome.umbral_depths",
};

struct BiomeUnlockReceipt {
    std::string rule;
    std::int64_t at = 0;  // unix seconds; 0 for a grant made while loading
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
    std::map<std::string, int> progress;               // rule to events counted
    std::map<std::string, BiomeUnlockReceipt> unlocks;
    std::vector<std::string> legacy;                   // granted to hunters older than the unlock rules
    std::map<std::string, std::int64_t> entrances;     // guarded entrance to the time it was won
    std::map<std::string, InteriorBossReceipt> interior_bosses;  // by biome
    std::map<std::string, std::int64_t> myths;         // myth boss to its first defeat
    std::map<std::string, bool> giant_defeats;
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

}
