#pragma once

#include "game/land/chunk.hpp"
#include "game/land/worldgen/landing.hpp"

#include <string_view>

namespace qf::worldgen {

// Each use of chance has a number of its own, so that no two are correlated. Changing one changes all worlds.
enum class Chance : int {
    landing = 1,
    names = 2,
    regions = 3,
    heat = 4,
    moisture_grain = 5,
    strangeness_grain = 6,
    crests = 7,
    moisture = 8,
    strangeness = 9,
    seas = 11,
    springs = 12,
    heights = 13,
    valleys = 14,
    height_grain = 15,
    ranges = 16,
    range_grain = 17,
    highways = 18,
    road_costs = 19,
    crest_grain = 20,
    borders = 21,
    winding_x = 22,
    winding_y = 23,
    bays = 24,
    border_x = 25,
    border_y = 26,
    spines = 27,
    coves = 28,
    hollows = 29,
    lairs = 31,
    strongholds = 32,
    bend = 40,
    sway = 41,
    coasts = 42,
    coast_grain = 43,
    ditches = 44,
    meander_x = 47,
    litter = 48,
    meander_y = 49,
    scenery = 50,  // up to 65: each country uses them for its own noises
    gates = 70,
    road_wander = 72,
    road_wear = 73,
    hardness = 74,
    rubble = 75,
    pass_x = 76,
    pass_y = 77,
    lair_kind = 78,
    legend_kind = 79,
    sights = 80,
    great_sights = 84,
    fords = 85,
    bridges = 86,
    scene = 87,
    home = 88,
    taste = 90  // up to 99: one for each biome
};

// What is decided before the first chunk: the seed, the open countries, the fixed places around the start.
class Realm {
public:
    Realm(std::uint32_t seed, std::string_view biome_pool, bool mountain_passes);

    std::uint32_t seed() const { return seed_; }
    bool mountain_passes() const { return mountain_passes_; }
    std::uint32_t salt(Chance use, int nth = 0) const {
        return salts_[static_cast<std::size_t>(static_cast<int>(use) + nth)];
    }

    bool has(Biome biome) const { return open_[static_cast<std::size_t>(biome)]; }
    // The first keep is across a bridge in the marches.
    bool has_keep() const { return has(Biome::vesper_marches); }

    // `spoke` is in sixteenths of a turn from the cold side, clockwise or counter-clockwise depending on the
    // world.
    Vec2i towards(int spoke) const;

    // --- the fixed places; hunts begin at the origin ---
    Landing landing;  // the ground around the start
    Biome home = biomes::default_biome;
    MarketHamletRecord hamlet;  // in chunk (0, 0)
    Vec2i glade{0, 0};          // a clearing west of the hamlet, for the political contract
    FrontierTownRecord town;    // in chunk (1, -1)
    int avenue = 0;             // column of the town's road where it enters chunk (1, 0)
    Vec2i first_lair{0, 0};     // the chunk of a lair entrance, next to the start
    Vec2i first_fen{0, 0};      // chunks in the middle of a fen and of a meadow, which exist in every world
    Vec2i first_meadow{0, 0};

private:
    Biome choose_home() const;

    std::uint32_t seed_;
    std::array<std::uint32_t, 100> salts_;  // for every use of chance
    bool mountain_passes_;
    std::array<bool, biome_count> open_{};
};

// Biomes before the keep are landscapes; the keep and all after it are buildings.
constexpr int natural_biomes = static_cast<int>(Biome::duduzivor_keep);
constexpr bool is_mountainous(Biome biome) {
    return biome == Biome::palecrown_peaks || biome == Biome::thunderbreak_ridge ||
           biome == Biome::umbral_depths || biome == Biome::eclipse_cliffs;
}
constexpr bool is_built(Biome biome) { return biome >= Biome::duduzivor_keep; }

}
