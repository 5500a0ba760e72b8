#pragma once

#include "engine/base/rng.hpp"
#include "game/land/world_window.hpp"

#include <unordered_map>

namespace qf {

// The piece of a world that the camera study shows. All places are in tiles.
class StudyLand {
public:
    // Loads the chunks from -radius to radius in both directions: of the world with that seed, or of a world
    // that comes with the game if none can be generated. Returns false if there is no land at all.
    bool load_window(int radius, std::uint32_t seed);
    bool take(WorldWindow window);

    Tile tile_grid(Vec2i tile) const;    // rock outside the loaded chunks
    bool is_walkable(Vec2 point) const;  // only grass and forest, so that nothing walks into a town
    // Returns the centre itself if it finds nothing walkable around it.
    Vec2 random_walkable_in_ring(Rng& rng, Vec2 center, float nearest, float farthest) const;
    Vec2 spawn_point(Rng& rng) const;

    std::uint32_t seed_used = 0;  // 0: the world that comes with the game
    std::size_t chunk_count() const { return chunks_.size(); }

private:
    std::unordered_map<std::uint64_t, Tiles> chunks_;  // by packed key
};

}
