#pragma once

#include "engine/records/lists.hpp"
#include "game/world/proto_world.hpp"

namespace qf {

// How the watch town's houses are, as a host tells its guests with every snapshot. Saying it twice changes
// nothing.
struct WatchVictimState {
    static constexpr std::size_t most = 64;
    std::vector<Vec2> ruins;         // where they stood
    std::vector<std::uint8_t> work;  // whole seconds of rebuilding, in the same order
    std::vector<Vec2> rebuilt;       // since the hunt began
    static void fields(auto& field, auto& state) {
        field("ruins", state.ruins, at_most(most));
        field("work", state.work, at_most(most));
        field("rebuilt", state.rebuilt, at_most(most));
    }
};

bool in_watch_town(const ProtoWorld& world, Vec2 place);
WatchVictimState watch_victim_snapshot(const ProtoWorld& world, std::span<const Vec2> rebuilt);
void sync_watch_victims(ProtoWorld& world, const WatchVictimState& state);  // a guest, its host's

}
