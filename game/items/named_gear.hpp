#pragma once

#include "engine/base/rng.hpp"
#include "game/content/endgame_drops.hpp"
#include "game/items/item_record.hpp"

#include <span>

// Things with a name of their own. The same gear at the same level is always alike; an empty record means
// that content knows no such thing. Without a Portuguese name it has that of its base.
namespace qf {
struct SetTrophy;
}

namespace qf::items {

ItemRecord make_fixed_gear(std::string_view id, std::string_view name_pt, int level);
ItemRecord make_rival_gear(std::string_view id, std::string_view name_pt, int level);

// The variant of a contract's gear, when `species` was its boss and `roll`, 0 to 9999, was lucky.
ItemRecord roll_prestige(const EndgameDrop& drop, std::string_view species, int level, int roll);
const EndgameDrop* prestige_source(const ItemRecord& item);

ItemRecord dragon_legendary(const CreatureGear& drop, int level);
const CreatureEntry* dragon_legendary_source(const ItemRecord& item);  // the giant that leaves it

// Of a piece of a set that only great ones leave: a legend that carries it, else the dragon of the whole set.
const CreatureEntry* set_piece_source(std::string_view piece, const SetTrophy& trophy);

// A piece of the set that a dragon species leaves, first those that the hunter does not own.
ItemRecord dragon_trophy(Rng& rng, std::string_view species, int level,
                         std::span<const ItemRecord* const> owned);

ItemRecord make_essence();
ItemRecord make_rune(std::string_view key);

}
