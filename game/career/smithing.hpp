#pragma once

#include "game/items/item_record.hpp"

// What a smith and an enchanter do to gear, whether its hunter wears or carries it. `shown` is the piece as
// its player saw it when they agreed: one that has changed since is left alone, and nothing is paid.
namespace qf {

struct HunterState;
struct Workshop;
class Rng;

namespace smithing {

struct OwnGear {
    const ItemRecord* item;
    bool worn;
};
std::vector<OwnGear> own_gear(const HunterState& hunter);  // what is worn first
const ItemRecord* find_gear(const HunterState& hunter, std::int64_t uid);
ItemRecord* find_gear(HunterState& hunter, std::int64_t uid);

bool can_upgrade(const HunterState& hunter, const ItemRecord& shown);

int essence_count(const HunterState& hunter);
bool enchant(HunterState& hunter, const ItemRecord& shown, Rng& rng);  // for one essence

// --- a practised hand ---

Enchant veil(int rank);  // what a herbalist of that rank weaves
std::optional<int> crafts_to_next_rank(const Workshop& workshop, std::string_view trade);  // none: the last

}

}
