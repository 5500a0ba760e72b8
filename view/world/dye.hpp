#pragma once

#include "engine/base/color.hpp"

namespace qf {

// Gives painted pixels the colours of a country: colour * keep + brightness * wash. The farther the wanted
// hue is from the painted one, the more it replaces it; a plain tint would make trees olive and roads pink.
struct Dye {
    Color keep, wash;
};

// Returns the dye that turns a painted colour into the wanted one. `value` is how far their brightness
// counts, 0 to 1.
Dye dye(Color painted, Color wanted, float value, float pull = 1);

float brightness(Color color);

}
