#pragma once

#include "engine/base/rng.hpp"
#include "game/land/world_window.hpp"

#include <unordered_map>

namespace qf {

// The piece of a world in which the camera study plays. All places are counted in tiles.
class StudyLand {
public:
    // The chunks from -radius to radius both ways, of that world, or of one that lies ready where none can be
    // made. False: there is no land at all.
    bool load_window(int radius, std::uint32_t seed);
    bool take(WorldWindow window);

    Tile tile_grid(Vec2i tile) const;    // beyond its edge all is rock
    bool is_walkable(Vec2 point) const;  // only grass and forest, so nobody strays into a town
    // The centre itself where nothing around it can be walked on.
    Vec2 random_walkable_in_ring(Rng& rng, Vec2 center, float nearest, float farthest) const;
    Vec2 spawn_point(Rng& rng) const;

    std::uint32_t seed_used = 0;  // 0: of a world that lay ready
    std::size_t chunk_count() const { return chunks_.size(); }

private:
    std::unordered_map<std::uint64_t, Tiles> chunks_;  // by their packed key
};

}
