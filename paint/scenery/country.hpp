#pragma once

#include "game/content/hunt_biomes.hpp"
#include "paint/toolbox/ramp.hpp"

#include <string>

// The colours of a country's scenery. The same functions paint all countries; these ramps make each one
// recognisable at a glance.
namespace qf::paint {

struct Country {
    // The colours of broad trees, of conifers, and of plants that hang down or grow at the water.
    Ramp leaves, needles, strands;
    Ramp bark, dead_wood;
    Ramp stone, cover;      // what covers stones: moss, snow, ash
    Ramp petals;            // berries and blossoms
    Ramp glow;              // of things that shine
    Ramp rare_leaves{};     // of one broad tree in five; empty: like the others
    float covered = 0.22f;  // the covered share of a stone
};

const Country& country(Biome biome);
std::string name_of(Biome biome);  // "gloamfen"

}
