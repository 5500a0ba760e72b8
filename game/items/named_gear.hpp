#pragma once

#include "engine/base/rng.hpp"
#include "game/content/endgame_drops.hpp"
#include "game/items/item_record.hpp"

#include <span>

// Items with a name of their own. The same item at the same level is always identical. The functions return
// an empty record for unknown ids. Without a Portuguese name, an item has that of its base.
namespace qf {
struct SetTrophy;
}

namespace qf::items {

ItemRecord make_fixed_gear(std::string_view id, std::string_view name_pt, int level);
ItemRecord make_rival_gear(std::string_view id, std::string_view name_pt, int level);

// Returns the variant of a contract's gear if `species` is its boss and `roll`, 0 to 9999, is low enough.
ItemRecord roll_prestige(const EndgameDrop& drop, std::string_view species, int level, int roll);
const EndgameDrop* prestige_source(const ItemRecord& item);

ItemRecord dragon_legendary(const CreatureGear& drop, int level);
const CreatureEntry* dragon_legendary_source(const ItemRecord& item);  // the giant that drops it

// Returns the legend that drops a piece of a set, or else the dragon that drops the whole set.
const CreatureEntry* set_piece_source(std::string_view piece, const SetTrophy& trophy);

// Returns a piece of the set that a dragon species drops, preferably one that the hunter doesn't own.
ItemRecord dragon_trophy(Rng& rng, std::string_view species, int level,
                         std::span<const ItemRecord* const> owned);

ItemRecord make_essence();
ItemRecord make_rune(std::string_view key);

}
