#pragma once

#include "game/land/worldgen/relief.hpp"

namespace qf::worldgen {

// What grows where: every chunk wears the open biome that suits its height, heat, moisture and strangeness
// best. Those change slowly, so countries are of all sizes and border on their like.
class Climate {
public:
    Climate(const Realm& realm, const Relief& relief, const Regions& regions, Seas& seas)
        : realm_(realm), relief_(relief), regions_(regions), seas_(seas) {}

    Biome biome(Vec2i chunk);

private:
    struct Favour {  // for one biome above the others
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
