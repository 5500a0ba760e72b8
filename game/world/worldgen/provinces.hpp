#pragma once

#include "game/world/worldgen/realm.hpp"

#include <vector>

namespace qf::worldgen {

// Where the legend of a regional biome is fought.
struct Arena {
    Biome biome = HuntBiomes::default_biome;
    Vec2i chunk{0, 0};
    Vec2i tile{32, 32};
};

// The land is cut into provinces some six chunks wide, each of one biome. Regional biomes get one province
// each at their distance, spread round the compass, and in it their arena.
class Provinces {
public:
    explicit Provinces(const Realm& realm);

    Biome biome(Vec2i chunk);
    const std::vector<Arena>& arenas() const { return arenas_; }
    const Arena* arena(Vec2i chunk) const;

    // Ranges: high along winding lines, low between them. `at` in sixteenths of a chunk.
    int crest(Vec2i at) const;

private:
    struct Claim {
        Vec2i cell;
        Biome biome;
    };
    void claim_regions();
    void place_arenas();
    const Claim* claim(Vec2i cell) const;
    static Vec2i cell_of(Vec2i chunk);
    Vec2i site(Vec2i cell) const;
    Biome choose(Vec2i cell, bool polite) const;

    const Realm& realm_;
    std::vector<Claim> claims_;
    std::vector<Arena> arenas_;
    Memory<Biome> biomes_;
};

}
