#pragma once

#include "engine/ui/scroll.hpp"
#include "game/items/item_record.hpp"

namespace qf {

class BuildSource;
class Session;

// How a piece of gear compares with what the hunter wears in its place.
namespace ItemComparison {

// What it is, and what wearing it would change.
void build(ui::Control& parent, const BuildSource& hunter, const ItemRecord& item);

// Gear that the hunter can wear and that is stronger than what they do.
bool is_upgrade(const Session& session, const ItemRecord& item);
bool is_stronger(const BuildSource& hunter, const ItemRecord& item);  // of more power than what is worn

ui::Scroll& description_pane(ui::Control& parent);                                          // for a long text
void append_affixes(ui::Control& text, const BuildSource& hunter, const ItemRecord& item);  // of both pieces
std::string affix_value(std::string_view stat, double value);                               // "+9 Damage"

}

}
