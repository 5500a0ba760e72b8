#pragma once

#include "paint/lairs/masonry.hpp"

namespace qf::paint {

// What lies around a lair, and what the land has swallowed there. It repeats in both directions.
Painting earth(const Masonry& masonry);

}
