#pragma once

#include "game/content/creature_entry.hpp"
#include "game/items/item_tables.hpp"

namespace qf {

struct HunterState;
struct ItemRecord;

// A set that only great ones leave, and of which a hunter has some pieces but not all.
struct BegunSet {
    const ArmorSetDef* set = nullptr;
    int owned = 0;
    Bilingual missing;                    // a piece
    const CreatureEntry* next = nullptr;  // who leaves it
};

std::vector<BegunSet> begun_sets(const HunterState& hunter);  // the fullest first

// The set of which a hunter has all pieces now that they own this one; null: there is none.
const ArmorSetDef* completed_set(const HunterState& hunter, const ItemRecord& find);

}
