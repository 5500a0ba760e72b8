#pragma once

#include "game/land/worldgen/realm.hpp"

#include <vector>

namespace qf::worldgen {

// Where the legend of a regional biome is fought.
struct Arena {
    Biome biome = biomes::default_biome;
    Vec2i chunk{0, 0};
    Vec2i tile{32, 32};
};

// Each regional biome has one country, at a fixed distance from the start and in a fixed direction from the
// cold side. In its centre is an arena.
class Regions {
public:
    explicit Regions(const Realm& realm);

    const std::vector<Arena>& arenas() const { return arenas_; }
    const Arena* arena(Vec2i chunk) const;

private:
    std::vector<Arena> arenas_;
};

}
