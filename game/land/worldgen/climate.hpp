#pragma once

#include "game/land/worldgen/relief.hpp"

namespace qf::worldgen {

// The biome of every chunk: of all that are open, the one that best suits its height, heat, moisture and
// strangeness. Those change slowly, so countries have all sizes and border on similar ones.
class Climate {
public:
    Climate(const Realm& realm, const Relief& relief, const Regions& regions, Seas& seas)
        : realm_(realm), relief_(relief), regions_(regions), seas_(seas) {}

    Biome biome(Vec2i chunk);

private:
    struct Favour {  // a bonus for one biome
        Biome biome;
        int strength;
    };
    Biome suited(Vec2i chunk);
    Biome fittest(Vec2i chunk, Favour coast = {}) const;
    int heat(Vec2i tile) const;
    int claim(Biome biome, Vec2i tile) const;
    Vec2i strayed(Vec2i chunk) const;

    const Realm& realm_;
    const Relief& relief_;
    const Regions& regions_;
    Seas& seas_;
    Cache<Biome> biomes_;
};

}
