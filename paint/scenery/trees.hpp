#pragma once

#include "paint/scenery/country.hpp"
#include "paint/toolbox/painting.hpp"

namespace qf::paint {

// The tree that a country grows for this kind of prop: its own species, in several variants.
Painting tree(Biome biome, PropKind kind, int variant);

}
