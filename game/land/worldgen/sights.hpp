#pragma once

#include "game/content/biome.hpp"

#include <string>
#include <vector>

// Places in the wild that content defines: lairs, and sights worth a detour.
namespace qf {

// A sight as seen from above, with its front at the bottom: W wall, o floor (both in the country's style), #
// rock, . grass, f wood, ~ water, = bare earth; a space keeps the natural tile.
struct SightPlan {
    std::string id;
    bool great = false;             // fills a quarter of a chunk and is visible from afar
    std::vector<Biome> biomes;      // empty: all natural ones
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
