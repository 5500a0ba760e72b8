/*
 * Finds what a chunk is by looking up its block first, whose keep and temple override the biome of
 * the land. Choices for a block are made on demand and cached. A lair depends on the settlement
 * and, through `sealed`, on the keep; the keep must not ask for biomes in turn, or the calls would
 * never end.
 */
#include "game/land/worldgen/countries.hpp"

#include "game/land/trail_settlement.hpp"
#include "game/land/worldgen/built_ground.hpp"

namespace qf::worldgen {

using trail_settlement::block_of;

namespace {

constexpr int block_side = trail_settlement::period;

// A block's outer chunks, where lairs are.
constexpr std::array<Vec2i, 12> rim = {Vec2i{0, 0}, Vec2i{2, 0}, Vec2i{3, 2}, Vec2i{0, 3},
                                       Vec2i{3, 0}, Vec2i{0, 1}, Vec2i{1, 3}, Vec2i{3, 3},
                                       Vec2i{1, 0}, Vec2i{0, 2}, Vec2i{2, 3}, Vec2i{3, 1}};

// The bridge, the watch town and the first stronghold are in the marches, with every seed.
constexpr std::array<Vec2i, 4> first_marches = {Vec2i{1, 0}, Vec2i{1, -1}, Vec2i{2, 0}, Vec2i{2, 1}};

}

Biome Countries::biome(Vec2i chunk) {
    Vec2i keep = this->keep(block_of(chunk));
    if (chunk == keep) return Biome::duduzivor_keep;
    // The temple is always in its keep's block, so this one lookup finds both.
    if (chunk == keep + Vec2i{0, 1}) return Biome::veilbone_temple;
    return land(chunk);
}

Biome Countries::land(Vec2i chunk) {
    if (realm_.has_keep() &&
        std::find(first_marches.begin(), first_marches.end(), chunk) != first_marches.end())
        return Biome::vesper_marches;
    return climate_.biome(chunk);
}

Vec2i Countries::settlement(Vec2i block) {
    return settlements_(block, [&] { return trail_settlement::candidate_of_block(block, realm_.seed()); });
}

bool Countries::has_settlement(Vec2i chunk) { return settlement(block_of(chunk)) == chunk; }

Vec2i Countries::lair(Vec2i block) {
    return lairs_(block, [&] {
        if (block == block_of(realm_.first_lair)) return realm_.first_lair;
        Vec2i home = settlement(block);
        std::uint32_t h = hash(realm_.salt(Chance::lairs), block);
        if (h % 100 >= 78) return home;
        for (std::size_t step = 0; step < rim.size(); ++step) {
            // The hash picks where the search begins, and the list wraps around: from 10 it tries
            // 10, 11, then 0 to 9.
            Vec2i at = block * block_side + rim[(h / 128 + step) % rim.size()];
            if (chebyshev(at) > 2 && !sealed(at) && !regions_.arena(at) && seas_.dryness(at) > 24) return at;
        }
        return home;
    });
}

// The first keep is across the bridge from the start. Hunters who have conquered it find others, far away.
Vec2i Countries::keep(Vec2i block) {
    return keeps_(block, [&] {
        if (block == Vec2i{0, 0}) return realm_.has_keep() ? first_keep : nowhere;
        // This place leaves room within the block for the temple below and the approach in the
        // west. Block (2, -1) gives chunk (11, -3).
        Vec2i at = block * block_side + Vec2i{3, 1};
        if (!realm_.has(Biome::duduzivor_keep) || chebyshev(block) < 2) return nowhere;
        if (hash(realm_.salt(Chance::strongholds), block) % 24 != 0 || seas_.dryness(at) < 220)
            return nowhere;
        // The keep, its temple and the chunk in front of its west gate.
        for (Vec2i needed : {at, at + Vec2i{0, 1}, at - Vec2i{1, 0}})
            if (regions_.arena(needed)) return nowhere;
        return at;
    });
}

}
