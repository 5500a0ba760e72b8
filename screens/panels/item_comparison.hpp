#pragma once

#include "engine/ui/scroll.hpp"
#include "game/items/worth.hpp"

namespace qf {

class Session;

// Compares a piece of gear with the one that the hunter wears in its place.
namespace item_comparison {

// Adds the piece's facts, and what would change if the hunter wore it.
void build(ui::Control& parent, const BuildSource& hunter, const ItemRecord& item);

// The same as a tooltip. For items other than gear, it says what they are good for.
using Plate = std::function<void(ui::Control& plate)>;
Plate plate(const Session& session, const ItemRecord& item);
void add_use(ui::Control& text, const ItemRecord& item);  // a potion, a rune or an essence

// Returns `no` for everything that the hunter can't wear.
stats::Beats beats_worn(const Session& session, const ItemRecord& item);
// How much stronger, in percent, the hunter would be with this piece and all others of its set that they own.
// Returns 0 if they own no others, or wear them already.
int gain_with_set(const Session& session, const ItemRecord& item);
std::string missing_piece_hint(const Session& session, const ItemRecord& item);  // who drops a missing piece
bool is_upgrade(const Session& session, const ItemRecord& item);                 // without forging it first
const ItemRecord* upgrade_in_bag(const Session& session);  // returns null if there is none

ui::Scroll& description_pane(ui::Control& parent);                                          // for long texts
void append_affixes(ui::Control& text, const BuildSource& hunter, const ItemRecord& item);  // of both pieces
std::string affix_value(std::string_view stat, double value);                               // "+9 Damage"

}

}
