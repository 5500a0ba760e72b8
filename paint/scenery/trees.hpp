#pragma once

#include "paint/scenery/country.hpp"
#include "paint/toolbox/painting.hpp"

namespace qf::paint {

// The tree that a country grows in place of a kind: its own species, in look-alike variants.
Painting tree(Biome biome, PropKind kind, int variant);

}
