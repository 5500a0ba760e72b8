#pragma once

#include "engine/ui/containers.hpp"
#include "game/career/belongings.hpp"

namespace qf {

class Session;

// Items in the bag or in the chest can be filtered by kind, and sorted.
WORDS(ItemFilter, all, gear, rune, material);
bool passes(ItemFilter filter, const ItemRecord& item);

void add_item_orders(ui::Control& rows, ItemFilter shown, std::function<void(ItemFilter)> filter,
                     std::function<void(belongings::BagOrder)> sort);

// Buttons that undo the last sales for the same price. Adds nothing if there are none.
void add_buy_back(ui::Control& row, Session& session, std::function<void()> bought);

}
