#pragma once

#include "game/items/item_tables.hpp"

// What players are told before an essence is spent: what `roll_enchant` may answer.
namespace qf::ProtoItems {

StatRange enchant_range();                             // each whole value is as likely as any other
double better_enchant_chance(const ItemRecord& item);  // that a new one beats the one it has

}
