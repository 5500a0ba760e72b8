#pragma once

#include "game/items/derived_stats.hpp"

// How good gear is for one hunter. `power` adds up everything that a piece gives, useful or not; use these
// functions to call a piece stronger, or to sort by quality.
namespace qf::stats {

double worth(const DerivedStats& stats);

// What wearing the piece would add to the hunter's worth, in percent. Players read whole percents, so a gain
// that rounds to 0 doesn't count as stronger.
double gain(const BuildSource& hunter, const ItemRecord& piece);
bool is_stronger(const BuildSource& hunter, const ItemRecord& piece);
// The gain if the piece had at least the upgrade tier of the worn one
double gain_once_forged(const BuildSource& hunter, ItemRecord piece);

// Whether a piece is better than the worn one: as it is, or by enough after upgrades to be worth their gold.
enum class Beats : std::uint8_t { no, once_forged, now };
Beats beats_worn(const BuildSource& hunter, const ItemRecord& piece);

}
