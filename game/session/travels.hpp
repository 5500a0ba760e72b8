#pragma once

#include "engine/base/shared.hpp"
#include "engine/records/fields.hpp"

#include <cstdint>

// Where a hunter has been: the point to go on from, the atlas and the waypoint journal of each world.
namespace qf {

// A record for each hunt seed. They grow large, so copies of a hunter share them.
template <class T>
using PerSeed = std::map<std::uint32_t, Shared<T>>;

struct HuntResume {
    std::vector<std::string> biomes;  // the pool of the world; without one there is nothing to resume
    std::int64_t seed = 0;
    double x = 0, y = 0;              // world pixels
    bool mountain_passes = false;

    bool empty() const { return biomes.empty(); }
    static void fields(auto& field, auto& resume) {
        field("biomes", resume.biomes);
        if (resume.empty()) return;
        field("seed", resume.seed);
        field("x", resume.x);
        field("y", resume.y);
        field("mountain_passes", resume.mountain_passes);
    }
    bool operator==(const HuntResume&) const = default;
};

struct HuntAtlasEntry {
    std::map<std::string, std::string> visited;  // chunk "x,y" to its biome
    std::string last;

    static void fields(auto& field, auto& atlas) {
        field("visited", atlas.visited);
        field("last", atlas.last);
    }
    bool operator==(const HuntAtlasEntry&) const = default;
};

struct WaypointPin {
    double x = 0, y = 0;
    std::string name;

    static void fields(auto& field, auto& pin) {
        field("x", pin.x);
        field("y", pin.y);
        field("name", pin.name, at_most(24));
    }
    bool operator==(const WaypointPin&) const = default;
};

struct WaypointEntry {
    struct Spawn {
        double x = 0, y = 0;
        static void fields(auto& field, auto& spawn) {
            field("x", spawn.x);
            field("y", spawn.y);
        }
        bool operator==(const Spawn&) const = default;
    };
    static constexpr int no_target = -1, spawn_target = -2;

    std::vector<WaypointPin> pins;
    int target = no_target;             // a pin's index, or one of the two above
    std::optional<Spawn> spawn;
    std::optional<bool> spawn_inferred;  // the world's origin stands in for a spawn point not yet known

    static void fields(auto& field, auto& waypoints) {
        field("pins", waypoints.pins, at_most(12));
        field("target", waypoints.target);
        field("spawn", waypoints.spawn);
        field("spawn_inferred", waypoints.spawn_inferred);
    }
    bool operator==(const WaypointEntry&) const = default;
};

struct Travels {
    HuntResume hunt_resume;
    PerSeed<HuntAtlasEntry> hunt_atlas;
    PerSeed<WaypointEntry> hunt_waypoints;

    static void fields(auto& field, auto& travels) {
        field("hunt_resume", travels.hunt_resume);
        field("hunt_atlas", travels.hunt_atlas);
        field("hunt_waypoints", travels.hunt_waypoints);
    }
    bool operator==(const Travels&) const = default;
};

}
