#pragma once

#include "engine/base/rng.hpp"
#include "game/career/rewards.hpp"
#include "game/content/cosmetic_record.hpp"

// What a hunter gets from a lair, once for each run: a relic the first time, later the prize of its legendary
// quest, and always bell shards.
namespace qf {

class LairRun;

struct LairProgress {
    std::optional<bool> ordinary;                       // an ordinary run was completed
    std::optional<std::map<std::string, bool>> quests;  // legendary rewards claimed
    std::optional<bool> rush_synced;                    // the last clear was reported to the book of lairs

    FIELDS(ordinary, quests, rush_synced)
    bool operator==(const LairProgress&) const = default;
};

struct LairRecords {
    std::map<std::string, LairProgress> hunt_dungeons;

    FIELDS(hunt_dungeons)
    bool operator==(const LairRecords&) const = default;
};

struct DungeonClearResult {
    enum Status : std::uint8_t { refused, ordinary, legendary, already_claimed } status = refused;
    ItemRecord item;  // may be empty
    Destination destination = Destination::inventory;
    int shards = 0;
    const CosmeticRecord* cosmetic = nullptr;
    bool rush_unlocked = false;

    explicit operator bool() const { return status != refused; }
};

namespace lairs {

bool has_cleared_lair(const HunterState& hunter, std::string_view lair);
bool hunt_dungeon_claimed(const HunterState& hunter, std::string_view lair);  // legendary reward claimed

DungeonClearResult record_clear(HunterState& hunter, const LairRun& run, Rng& rng);

// The book of lairs counts every clear, and the first one opens a rush. Unreported clears are kept.
bool is_reported(const HunterState& hunter, std::string_view lair);
std::vector<std::string> unreported_clears(const HunterState& hunter);  // ids of the lairs

}

}
