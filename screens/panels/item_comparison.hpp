#pragma once

#include "engine/ui/scroll.hpp"
#include "game/items/worth.hpp"

namespace qf {

class Session;

// How a piece of gear compares with what the hunter wears in its place.
namespace item_comparison {

// What it is, and what wearing it would change.
void build(ui::Control& parent, const BuildSource& hunter, const ItemRecord& item);

// The same for whoever only looks at it, and of what isn't gear what it is good for.
using Plate = std::function<void(ui::Control& plate)>;
Plate plate(const Session& session, const ItemRecord& item);
void add_use(ui::Control& text, const ItemRecord& item);  // of a potion, a rune, an essence

// Of gear that the hunter can wear.
stats::Beats beats_worn(const Session& session, const ItemRecord& item);
// What it adds together with all that the hunter has of its set, in hundredths. 0: there is no more.
int gain_with_set(const Session& session, const ItemRecord& item);
std::string missing_piece_hint(const Session& session, const ItemRecord& item);  // who leaves a missing piece
bool is_upgrade(const Session& session, const ItemRecord& item);                 // as it lies

ui::Scroll& description_pane(ui::Control& parent);                                          // for a long text
void append_affixes(ui::Control& text, const BuildSource& hunter, const ItemRecord& item);  // of both pieces
std::string affix_value(std::string_view stat, double value);                               // "+9 Damage"

}

}
