/*
 * Collects connected open ground, breadth first, without diagonal steps.
 */
#include "game/land/worldgen/draft.hpp"

namespace qf::worldgen {

ChunkMap::Region ChunkMap::flood_fill(std::size_t from, Marks& seen) const {
    Region region{static_cast<std::uint16_t>(from)};
    seen[from] = true;
    // The region is also the queue; it grows meanwhile, so it is read by index, not by iterator.
    for (std::size_t k = 0; k < region.size(); ++k) {
        Vec2i here = at(region[k]);
        for (Vec2i step : edge_neighbours) {
            Vec2i next = here + step;
            if (!open(next) || seen[index(next)]) continue;
            seen[index(next)] = true;
            region.push_back(static_cast<std::uint16_t>(index(next)));
        }
    }
    return region;
}

}
