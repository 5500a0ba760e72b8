#pragma once

#include "paint/lairs/masonry.hpp"

namespace qf::paint {

// The earth around a lair, and the things buried in it. It repeats in both directions.
Painting earth(const Masonry& masonry);

}
