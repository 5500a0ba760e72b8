#pragma once

#include "paint/scenery/country.hpp"
#include "paint/toolbox/painting.hpp"

// Every species of tree. trees.cpp says which country grows it.
namespace qf::paint {

Painting oak(const Country& land, int variant);
Painting umbrella(const Country& land, int variant);
Painting star_tree(const Country& land, int variant);

Painting fir(const Country& land, int variant, bool snowy);
Painting storm_pine(const Country& land, int variant);
Painting cypress(const Country& land, int variant);

Painting lantern_tree(const Country& land, int variant);

enum class Tips { plain, shining, snowy };
Painting willow(const Country& land, int variant, Tips tips);
Painting palm(const Country& land, int variant);

Painting bare_tree(Biome biome, int variant);

}
