#pragma once

#include "game/items/derived_stats.hpp"

// How good gear is for one hunter. Power adds up all that a piece gives, whether it helps them or not; so
// whoever calls something stronger, or puts the best first, asks here.
namespace qf::stats {

double worth(const DerivedStats& stats);

// What wearing the piece in its place would add to the hunter's worth, in hundredths. Players read it in
// whole ones: what rounds to none of them makes nobody stronger.
double gain(const BuildSource& hunter, const ItemRecord& piece);
bool is_stronger(const BuildSource& hunter, const ItemRecord& piece);
double gain_once_forged(const BuildSource& hunter, ItemRecord piece);  // as far as what it would replace

// Whether a piece beats what is worn: as it lies, or by enough to be worth the forge's gold.
enum class Beats : std::uint8_t { no, once_forged, now };
Beats beats_worn(const BuildSource& hunter, const ItemRecord& piece);

}
