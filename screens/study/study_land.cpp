/*
 * Holds the chunks of one world window and answers what lies on a tile and where one can walk.
 * Loading replaces the chunks as a whole; the queries then look them up by packed key, and the
 * random places are built on `is_walkable`.
 */
#include "screens/study/study_land.hpp"

#include "engine/base/hash.hpp"
#include "game/land/fallback_worlds.hpp"
#include "game/land/generated_world.hpp"

namespace qf {

bool StudyLand::load_window(int radius, std::uint32_t seed) {
    std::optional<WorldWindow> made = GeneratedWorld(seed).window(Vec2i(-radius), Vec2i(radius));
    seed_used = made ? seed : 0;
    // Tried only if generation failed; `seed_used` is 0 by then.
    if (!made) made = load_fallback_world(std::nullopt, "");
    return made && take(std::move(*made));
}

bool StudyLand::take(WorldWindow window) {
    chunks_.clear();
    for (const WorldChunkRecord& chunk : window.chunks) chunks_[packed(chunk.key)] = chunk.tiles;
    return !chunks_.empty();
}

Tile StudyLand::tile_grid(Vec2i tile) const {
    const auto chunk = chunks_.find(packed(chunk_of_tile(tile)));
    // An unloaded chunk counts as rock, which walls in the edge of the window.
    return chunk == chunks_.end() ? Tile::rock : chunk->second[index_in_chunk(tile)];
}

bool StudyLand::is_walkable(Vec2 point) const {
    // Floors instead of truncating: -0.5 belongs to tile -1, not 0.
    const Tile tile = tile_grid(Vec2i(glm::floor(point)));
    return tile == Tile::grass || tile == Tile::forest;
}

Vec2 StudyLand::random_walkable_in_ring(Rng& rng, Vec2 center, float nearest, float farthest) const {
    constexpr int tries = 200;
    for (int i = 0; i < tries; ++i) {
        const Vec2 way = rng.direction();
        // The distance is drawn evenly, so places near the inner edge come up more densely than
        // those farther out.
        const Vec2 point = center + way * rng.range(nearest, farthest);
        if (is_walkable(point)) return point;
    }
    return center;
}

Vec2 StudyLand::spawn_point(Rng& rng) const {
    constexpr Vec2 start(0.5f);
    return is_walkable(start) ? start : random_walkable_in_ring(rng, {0, 0}, 0, 40);
}

}
