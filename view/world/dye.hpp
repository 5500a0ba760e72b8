#pragma once

#include "engine/base/color.hpp"

namespace qf {

// Gives painted pixels the colours of a country: colour * keep + brightness * wash. The farther the wanted
// hue lies from the painted one, the more it takes over; a plain tint would make trees olive and roads pink.
struct Dye {
    Color keep, wash;
};

// From the colour that was painted to the one that is wanted. `value` says how far their brightness counts, 0
// to 1.
Dye dye(Color painted, Color wanted, float value, float pull = 1);

float brightness(Color color);

}
