/*
 * Places an arena for each regional biome that the realm has, by going out from the start along
 * the region's spoke. The constructor does all the work and the list doesn't change afterwards, so
 * looking up a chunk is a plain search.
 */
#include "game/land/worldgen/regions.hpp"

#include "game/land/trail_settlement.hpp"

namespace qf::worldgen {

namespace {

struct Region {
    Biome biome;
    int distance, spoke;  // in chunks from the start; sixteenths of a turn from the cold side
};
constexpr std::array<Region, 5> regions = {{{Biome::palecrown_peaks, 8, 0},
                                            {Biome::eclipse_cliffs, 11, 6},
                                            {Biome::saltglass_basin, 13, 9},
                                            {Biome::thunderbreak_ridge, 16, 3},
                                            {Biome::hollow_star_expanse, 19, 12}}};

}

Regions::Regions(const Realm& realm) {
    for (const Region& region : regions) {
        if (!realm.has(region.biome)) continue;
        // An arena must not share its chunk with a possible settlement, so it moves along x, away
        // from the start, until its chunk is no candidate.
        Vec2i towards = realm.towards(region.spoke), chunk = towards * region.distance / 1024;
        while (trail_settlement::candidate_chunk(chunk, realm.seed())) chunk.x += towards.x < 0 ? -1 : 1;
        arenas_.push_back({region.biome, chunk, {32, 32}});
    }
}

const Arena* Regions::arena(Vec2i chunk) const {
    for (const Arena& arena : arenas_)
        if (arena.chunk == chunk) return &arena;
    return nullptr;
}

}
