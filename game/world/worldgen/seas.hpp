#pragma once

#include "game/world/worldgen/provinces.hpp"

namespace qf::worldgen {

struct Lake {
    Vec2i at{0, 0};  // in world tiles
    int radius = 0;
};

// Great waters, far apart, each made of three rounds that overlap.
class Seas {
public:
    Seas(const Realm& realm, const Provinces& provinces) : realm_(realm), provinces_(provinces) {}

    // Tiles from a tile to the coast of the nearest sea, negative on the water.
    int shore_distance(Vec2i tile);
    struct Shore {
        int distance;
        Vec2i heart;  // the middle of that sea
    };
    Shore nearest_shore(Vec2i tile);

    // The rounds whose shores may come near the 3 by 3 chunks around one.
    std::vector<Lake> bays_near(Vec2i chunk);

    int dryness(Vec2i chunk);  // the distance from the chunk's middle
    bool at_sea(Vec2i chunk) { return dryness(chunk) < 0; }

private:
    using Sea = std::array<Lake, 3>;  // without a radius there is none
    const Sea& sea(Vec2i cell);
    template <class Visit>
    void visit_around(Vec2i tile, Visit&& visit);  // all seas that lie within reach of a tile

    const Realm& realm_;
    const Provinces& provinces_;
    Memory<Sea> seas_;
};

inline Vec2i middle_of(Vec2i chunk) { return first_tile(chunk) + chunk_side / 2; }

}
