#include "game/items/item_record.hpp"

namespace qf {

Equipment Equipment::with(const ItemRecord& piece) const {
    Equipment changed = *this;
    if (const auto slot = from_word<GearSlot>(piece.slot)) changed[*slot] = piece;
    return changed;
}

}
