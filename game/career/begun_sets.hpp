#pragma once

#include "game/content/creature_entry.hpp"
#include "game/items/item_tables.hpp"

namespace qf {

struct HunterState;

// A set that only great ones leave, and of which a hunter has some pieces but not all.
struct BegunSet {
    const ArmorSetDef* set = nullptr;
    int owned = 0;
    const CreatureEntry* next = nullptr;  // who leaves a piece that is missing
};

std::vector<BegunSet> begun_sets(const HunterState& hunter);  // the fullest first

}
