/*
 * Collects which houses of the watch town are ruined or rebuilt, and applies such a state to
 * another world. Both directions filter by `in_watch_town`, which accepts nothing in a world
 * without a town.
 */
#include "game/world/watch_victims.hpp"

namespace qf {

bool in_watch_town(const ProtoWorld& world, Vec2 place) {
    constexpr float outskirts = 220;
    return world.town_site() && glm::distance(world.town_site()->site(), place) <= outskirts;
}

WatchVictimState watch_victim_snapshot(const ProtoWorld& world, std::span<const Vec2> rebuilt) {
    WatchVictimState state;
    for (const auto& [key, work] : world.ruined_houses()) {
        const HousePlan* house = world.house(key);
        if (!house || !in_watch_town(world, house->front.place)) continue;
        // The two lists grow together, as the receiver pairs them by index.
        state.ruins.push_back(house->front.place);
        state.work.push_back(static_cast<std::uint8_t>(work));
    }
    for (Vec2 place : rebuilt)
        if (in_watch_town(world, place)) state.rebuilt.push_back(place);
    return state;
}

// What a peer sends names houses of this town, or nothing.
void sync_watch_victims(ProtoWorld& world, const WatchVictimState& state) {
    constexpr double last_second = ProtoWorld::rebuild_s - 1;
    // Restores before it ruins, so a house that was rebuilt and then fell again ends up as a ruin.
    // The work passed on stays at least a second short of `rebuild_s`, and a ruin without an entry
    // begins at 0.
    for (Vec2 place : state.rebuilt)
        if (in_watch_town(world, place)) world.restore_house(house_key(place));
    for (std::size_t i = 0; i < state.ruins.size(); ++i)
        if (in_watch_town(world, state.ruins[i]))
            world.apply_house_ruin(house_key(state.ruins[i]),
                                   i < state.work.size() ? std::min<double>(state.work[i], last_second) : 0);
}

}
