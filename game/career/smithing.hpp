#pragma once

#include "game/items/item_record.hpp"

// What smiths and enchanters do to gear that the hunter wears or carries. `shown` is the piece as the player
// saw it when they agreed: if it has changed since, nothing happens and nothing is paid.
namespace qf {

struct HunterState;
struct Workshop;
class Rng;

namespace smithing {

struct OwnGear {
    const ItemRecord* item;
    bool worn;
};
std::vector<OwnGear> own_gear(const HunterState& hunter);  // worn gear first
const ItemRecord* find_gear(const HunterState& hunter, std::int64_t uid);
ItemRecord* find_gear(HunterState& hunter, std::int64_t uid);

bool can_upgrade(const HunterState& hunter, const ItemRecord& shown);

int essence_count(const HunterState& hunter);
bool enchant(HunterState& hunter, const ItemRecord& shown, Rng& rng);  // costs one essence

// --- practice ---

Enchant veil(int rank);  // the enchant that a herbalist of that rank makes
// Empty at the last rank
std::optional<int> crafts_to_next_rank(const Workshop& workshop, std::string_view trade);

}

}
