#include "game/settlements/landmarks.hpp"

#include "game/population/creature_levels.hpp"
#include "game/world/merchants_road.hpp"

#include <fmt/format.h>

namespace qf {

// How much farther hunters go for it than for a common sight.
static float lure_of(Landmark::Kind kind) {
    switch (kind) {
        case Landmark::Kind::great_sight: return 2;
        case Landmark::Kind::settled: return 1.6f;
        case Landmark::Kind::sight: break;
    }
    return 1;
}

std::vector<Landmark> Landmarks::around() const {
    using Kind = Landmark::Kind;
    std::vector<Landmark> places;
    for (const auto& chunk : world_.chunks())
        for (const SightRecord& sight : chunk->sights)
            places.push_back({.kind = sight.great ? Kind::great_sight : Kind::sight,
                              .name = sight.id,
                              .at = tile_center(first_tile(chunk->key) + Vec2i(sight.x, sight.y)),
                              .reach = static_cast<float>(sight.size * tile_size) / 2 + 40});
    for (Vec2 site : refuge_.loaded_sites())
        places.push_back({Kind::settled, "hunt_refuge_name", site, HuntRefuge::reach, true});
    if (const auto& hamlet = world_.market_hamlet(); hamlet && world_.is_ready_at(hamlet->site()))
        places.push_back({Kind::settled, fmt::format("hamlet_name_{}", hamlet->name), hamlet->site(), 130});
    if (const auto& town = world_.town_site(); town && world_.is_ready_at(town->site()))
        places.push_back({Kind::settled, fmt::format("town_{}", town->name), town->site(), 180});
    if (const std::optional<Vec2> camp = merchants_road::camp(world_))
        places.push_back({Kind::settled, "escort_camp", *camp, 130});
    return places;
}

std::optional<Landmark> Landmarks::look_around(Vec2 hunter, int level) {
    std::optional<Landmark> reached;
    const Landmark* best = nullptr;
    const std::vector<Landmark> places = around();
    auto toll = [&](const Landmark& place) { return glm::distance(place.at, hunter) / lure_of(place.kind); };
    for (const Landmark& place : places) {
        if (is_found(place)) continue;
        if (glm::distance(place.at, hunter) <= place.reach) {
            found_.insert(mark_of(place));
            reached = place;
        } else if (region_level(world_.biome_at(place.at)) <= level && (!best || toll(place) < toll(*best))) {
            best = &place;
        }
    }
    // While a hunter is on the way to one place, only a much nearer one replaces it.
    constexpr float worth_turning = 0.6f;
    const bool on_the_way = next_ && !is_found(*next_) && std::ranges::find(places, *next_) != places.end();
    if (!on_the_way || (best && toll(*best) < worth_turning * toll(*next_)))
        next_ = best ? std::optional(*best) : std::nullopt;
    return reached;
}

}
