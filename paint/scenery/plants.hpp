#pragma once

#include "paint/scenery/country.hpp"
#include "paint/toolbox/painting.hpp"

namespace qf::paint {

Painting bush(const Country& land, int variant);
Painting reeds(Biome biome, int variant);
Painting glowshroom(const Country& land, int variant);
Painting crystals(const Country& land, int variant);  // where no mushroom would grow
Painting grass_tuft(Biome biome, int variant);

// A tuft of flowers, as usual, wet or burnt; wet and burnt ones move in three phases.
enum class FlowerState { plain, wet, burnt };
Painting flowers(FlowerState state, int phase);

}
