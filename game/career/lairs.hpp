#pragma once

#include "engine/base/rng.hpp"
#include "game/career/rewards.hpp"
#include "game/content/cosmetic_record.hpp"

// What a hunter takes out of a lair, once for each run: a relic the first time, later the prize of its
// legendary quest, and always bell shards.
namespace qf {

class LairRun;

struct LairProgress {
    std::optional<bool> ordinary;                       // an ordinary run was cleared
    std::optional<std::map<std::string, bool>> quests;  // legendary rewards claimed
    std::optional<bool> rush_synced;                    // the book of lairs has been told of the last clear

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
    ItemRecord item;  // may be none
    Destination destination = Destination::inventory;
    int shards = 0;
    const CosmeticRecord* cosmetic = nullptr;
    bool rush_unlocked = false;

    explicit operator bool() const { return status != refused; }
};

namespace lairs {

bool hunt_dungeon_unlocked(const HunterState& hunter, std::string_view lair);  // its ordinary run was cleared
bool hunt_dungeon_claimed(const HunterState& hunter, std::string_view lair);   // its legend is ended

DungeonClearResult record_clear(HunterState& hunter, const LairRun& run, Rng& rng);

// The book of lairs counts every clear, and opens a rush with the first. Whichever it couldn't be told of
// waits.
bool is_reported(const HunterState& hunter, std::string_view lair);
std::vector<std::string> unreported_clears(const HunterState& hunter);  // the lairs

}

}
