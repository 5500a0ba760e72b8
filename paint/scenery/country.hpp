#pragma once

#include "game/content/hunt_biomes.hpp"
#include "paint/toolbox/ramp.hpp"

#include <string>

// The colours of a country's scenery. The same tools paint all countries; these ramps make each known at a
// glance.
namespace qf::paint {

struct Country {
    Ramp leaves, needles, strands;  // of broad trees, conifers, and what hangs or stands at the water
    Ramp bark, dead_wood;
    Ramp stone, cover;      // what lies on stones: moss, snow, ash
    Ramp petals;            // berries and blossoms
    Ramp glow;              // what shines by itself
    Ramp rare_leaves{};     // of one broad tree in five; none: as all others
    float covered = 0.22f;  // how much of a stone
};

const Country& country(Biome biome);
std::string name_of(Biome biome);  // "gloamfen"

}
