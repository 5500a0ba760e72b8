#pragma once

#include "game/content/creature_entry.hpp"
#include "game/items/item_tables.hpp"

namespace qf {

struct HunterState;
struct ItemRecord;

// A set that only great ones drop, and of which a hunter has some pieces but not all.
struct BegunSet {
    const ArmorSetDef* set = nullptr;
    int owned = 0;
    Bilingual missing;                    // the name of a missing piece
    const CreatureEntry* next = nullptr;  // the creature that drops it
};

std::vector<BegunSet> begun_sets(const HunterState& hunter);  // the most complete first

// The set that this item completes for the hunter, or null.
const ArmorSetDef* completed_set(const HunterState& hunter, const ItemRecord& find);

}
