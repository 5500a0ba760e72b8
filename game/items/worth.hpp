#pragma once

#include "game/items/derived_stats.hpp"

// How good gear is for one hunter. Power adds up all that a piece gives, whether it helps them or not; so
// whoever calls something stronger, or puts the best first, asks here.
namespace qf::stats {

double worth(const DerivedStats& stats);

// What wearing the piece in its place would add to the hunter's worth, in hundredths. Players read it in
// whole ones: what rounds to none of them makes nobody stronger.
double gain(const BuildSource& hunter, const ItemRecord& piece);

}
