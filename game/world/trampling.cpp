/*
 * Finds the fragile props below a giant's step, and converts their tiles to and from the events
 * that carry them. `tiles_under` tests the props in a box around the step against a lane, and
 * `trample_events` splits the result into events of limited size.
 */
#include "game/world/trampling.hpp"

namespace qf::trampling {

std::vector<Vec2i> tiles_under(const World& world, const Tread& step) {
    constexpr float least_radius = 1.5f * tile_size, widest = 3 * tile_size, farthest_back = 2 * tile_size;
    if (step.body_radius < least_radius) return {};
    // A body 2 tiles in radius clears 1.4 tiles to each side. The limit of 3 applies from about
    // 4.3 tiles on.
    const float reach = std::min(0.7f * step.body_radius, widest);
    const Vec2 back = step.from - step.to;
    // The lane covers at most the last two tiles of the way, however long the step was.
    const Vec2 origin = step.to + direction_of(back) * std::min(glm::length(back), farthest_back);
    const Footprint path = Footprint::lane(origin, step.to, reach);
    const Vec2i low = tile_of(glm::min(origin, step.to) - reach),
                high = tile_of(glm::max(origin, step.to) + reach);
    std::vector<Vec2i> tiles;
    for (int y = low.y; y <= high.y; ++y)
        for (int x = low.x; x <= high.x; ++x) {
            const Prop* prop = world.prop_on({x, y});
            if (prop && is_fragile(*prop) && world.stands(*prop) && path.touches(prop->foot, 0))
                tiles.push_back({x, y});
        }
    return tiles;
}

std::vector<TrampledEvent> trample_events(std::span<const Vec2i> tiles, int push, bool animate) {
    std::vector<TrampledEvent> events;
    for (std::size_t i = 0; i < tiles.size(); ++i) {
        // Begins an event at each multiple of `most`, so no tiles give no events.
        if (i % TrampledEvent::most == 0) events.push_back({.push = push, .animate = animate});
        events.back().tiles.emplace_back(tiles[i]);
    }
    return events;
}

// Drops places outside of any world: a peer may send anything.
std::vector<Vec2i> tiles_of(const TrampledEvent& event) {
    // The comparisons also drop NaN, and they come before the conversion to whole numbers.
    constexpr float farthest = 1e6f;
    std::vector<Vec2i> tiles;
    for (Vec2 tile : event.tiles)
        if (std::abs(tile.x) < farthest && std::abs(tile.y) < farthest) tiles.emplace_back(tile);
    return tiles;
}

}
