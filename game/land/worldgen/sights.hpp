#pragma once

#include "game/content/biome.hpp"

#include <string>
#include <vector>

// Places of the wild that content names: lairs, and sights worth a detour.
namespace qf {

// Drawn as it looks from above, its front at the bottom: W wall, o floor (of the land's own builders), #
// rock, . grass, f wood, ~ water, = bare earth; a blank leaves what is there.
struct SightPlan {
    std::string id;
    bool great = false;             // fills a quarter of a chunk and is seen from afar
    std::vector<Biome> biomes;      // none: all that grew by itself
    std::vector<std::string> plan;  // rows of equal length

    FIELDS(id, great, biomes, plan)
    int width() const { return static_cast<int>(plan.front().size()); }
    int height() const { return static_cast<int>(plan.size()); }
    bool stands_in(Biome biome) const;
};

struct WorldPlaces {
    std::vector<std::string> lairs;
    std::vector<SightPlan> sights;
    FIELDS(lairs, sights)
};
const WorldPlaces& world_places();

}
