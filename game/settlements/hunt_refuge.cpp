#include "game/settlements/hunt_refuge.hpp"

#include "game/land/trail_settlement.hpp"

#include <fmt/format.h>

namespace qf {

static std::optional<Vec2> site_of(const Chunk* chunk) {
    if (!chunk || !chunk->trail_center) return std::nullopt;
    return tile_center(first_tile(chunk->key) + *chunk->trail_center);
}

std::optional<Vec2> HuntRefuge::site_at(Vec2 at) const { return site_of(world_.chunk(chunk_of(at))); }

bool HuntRefuge::contains(Vec2 at) const {
    constexpr Rect yard{{-88, -88}, {176, 144}};  // relative to its middle; most of it is behind the houses
    const std::optional<Vec2> site = site_at(at);
    return site && Rect{*site + yard.pos, yard.size}.contains(at);
}

bool HuntRefuge::may_contain(Vec2 at) const {
    const Vec2i chunk = chunk_of(at);
    return world_.chunk(chunk) ? contains(at) : trail_settlement::candidate_chunk(chunk, world_.hunt_seed());
}

bool HuntRefuge::permits_natural_spawn(Vec2 at) const {
    constexpr float spawn_buffer = 112;
    const std::optional<Vec2> site = site_at(at);
    return !site || glm::distance(*site, at) >= spawn_buffer;
}

std::vector<Vec2> HuntRefuge::loaded_sites() const {
    std::vector<Vec2> sites;
    for (const auto& chunk : world_.chunks())
        if (const std::optional<Vec2> site = site_of(chunk.get())) sites.push_back(*site);
    return sites;
}

std::optional<Vec2> HuntRefuge::near(Vec2 at) const {
    std::optional<Vec2> nearest;
    for (Vec2 site : loaded_sites())
        if (glm::distance(site, at) < (nearest ? glm::distance(*nearest, at) : reach)) nearest = site;
    return nearest;
}

std::string HuntRefuge::site_id(Vec2 at) const {
    const Vec2i key = chunk_of(at);
    return fmt::format("trail:{}:{}:{}", world_.hunt_seed(), key.x, key.y);
}

}
