#pragma once

#include "game/land/worldgen/regions.hpp"

namespace qf::worldgen {

struct Lake {
    Vec2i at{0, 0};  // in world tiles
    int radius = 0;
};

// Large waters, from a lake whose far shore is visible to a sea that takes an evening to walk around. Each is
// a chain of overlapping circles.
class Seas {
public:
    Seas(const Realm& realm, const Regions& regions) : realm_(realm), regions_(regions) {}

    // The distance in tiles to the coast of the nearest sea, negative on the water.
    int shore_distance(Vec2i tile);
    struct Shore {
        int distance;
        Vec2i heart;  // the centre of that sea
    };
    Shore nearest_shore(Vec2i tile);

    std::optional<Vec2i> great_sea();  // the centre of the sea that the great river flows to

    int bend(Vec2i tile) const;  // how far the coasts deviate from their circles there

    // The circles whose shores may come near the 3 by 3 chunks around `chunk`.
    std::vector<Lake> bays_near(Vec2i chunk);

    int dryness(Vec2i chunk);  // the shore distance of the chunk's middle
    bool at_sea(Vec2i chunk) { return dryness(chunk) < 0; }

private:
    using Sea = std::vector<Lake>;  // the central circle first; empty if there is no sea
    const Sea& sea(Vec2i cell);
    Vec2i great_cell() const;
    static Sea shape(std::uint32_t h, bool great);
    bool disturbs(const Lake& bay) const;
    template <class Visit>
    void visit_around(Vec2i tile, Visit&& visit);  // all seas within reach of a tile

    const Realm& realm_;
    const Regions& regions_;
    Cache<Sea> seas_;
};

inline Vec2i middle_of(Vec2i chunk) { return first_tile(chunk) + chunk_side / 2; }

}
