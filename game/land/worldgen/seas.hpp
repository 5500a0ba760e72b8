#pragma once

#include "game/land/worldgen/regions.hpp"

namespace qf::worldgen {

struct Lake {
    Vec2i at{0, 0};  // in world tiles
    int radius = 0;
};

// Great waters, from a lake that is crossed by eye to a sea that takes an evening to walk around. Each is a
// chain of rounds that overlap.
class Seas {
public:
    Seas(const Realm& realm, const Regions& regions) : realm_(realm), regions_(regions) {}

    // Tiles from a tile to the coast of the nearest sea, negative on the water.
    int shore_distance(Vec2i tile);
    struct Shore {
        int distance;
        Vec2i heart;  // the middle of that sea
    };
    Shore nearest_shore(Vec2i tile);

    std::optional<Vec2i> great_sea();  // the heart of the one that the great river runs to

    int bend(Vec2i tile) const;  // how far its coasts wander out of their rounds there

    // The rounds whose shores may come near the 3 by 3 chunks around one.
    std::vector<Lake> bays_near(Vec2i chunk);

    int dryness(Vec2i chunk);  // the distance from the chunk's middle
    bool at_sea(Vec2i chunk) { return dryness(chunk) < 0; }

private:
    using Sea = std::vector<Lake>;  // the heart first; without any there is none
    const Sea& sea(Vec2i cell);
    Vec2i great_cell() const;
    static Sea shape(std::uint32_t h, bool great);
    bool disturbs(const Lake& bay) const;
    template <class Visit>
    void visit_around(Vec2i tile, Visit&& visit);  // all seas that lie within reach of a tile

    const Realm& realm_;
    const Regions& regions_;
    Cache<Sea> seas_;
};

inline Vec2i middle_of(Vec2i chunk) { return first_tile(chunk) + chunk_side / 2; }

}
