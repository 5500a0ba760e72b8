#pragma once

#include "engine/ui/containers.hpp"
#include "game/career/belongings.hpp"

namespace qf {

class Session;

// What lies in the bag or the chest can be looked at by kind, and laid in order.
WORDS(ItemFilter, all, gear, rune, material);
bool passes(ItemFilter filter, const ItemRecord& item);

void add_item_orders(ui::Control& rows, ItemFilter shown, std::function<void(ItemFilter)> filter,
                     std::function<void(belongings::BagOrder)> sort);

// The last sales, each to be had back for what it brought; nothing where there are none.
void add_buy_back(ui::Control& row, Session& session, std::function<void()> bought);

}
