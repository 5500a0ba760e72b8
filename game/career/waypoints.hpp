#pragma once

#include "engine/base/geometry.hpp"
#include "engine/records/fields.hpp"

// The waypoint journal of one world: named pins, the spawn point, and the destination that is tracked.
namespace qf {

struct WaypointSpot {
    static constexpr double nowhere = std::numeric_limits<double>::infinity();
    double x = nowhere, y = nowhere;  // world pixels

    FIELDS(x, y)
    bool operator==(const WaypointSpot&) const = default;
};

struct WaypointPin : WaypointSpot {
    std::string name;

    static void fields(auto& field, auto& pin) {
        WaypointSpot::fields(field, pin);
        field("name", pin.name);
    }
    bool operator==(const WaypointPin&) const = default;
};

struct WaypointEntry {
    std::vector<WaypointPin> pins;  // oldest first
    int target = -1;                // a pin's index, or one of the two below
    std::optional<WaypointSpot> spawn;
    std::optional<bool> spawn_inferred;  // true while `spawn` is a guess: the world's origin

    FIELDS(pins, target, spawn, spawn_inferred)
    bool operator==(const WaypointEntry&) const = default;
};

namespace waypoints {

inline constexpr int no_target = -1, spawn_target = -2;
inline constexpr int max_pins = 12, max_name = 24;
inline constexpr double max_position = 100'000'000;
inline constexpr std::string_view color = "79e6d2";  // of pins and bearings everywhere

bool valid_name(std::string_view label);
bool valid_position(double x, double y);

std::optional<Vec2> position(const WaypointEntry& entry, int index);
std::string title(const WaypointEntry& entry, int index);
std::string bearing(Vec2 from, Vec2 to, float tile_size);  // "12 m north-east"

// These return the key of a text that explains a refusal, or "" on success.
std::string_view add(WaypointEntry& entry, std::string_view label, Vec2 at, bool track);
std::string_view target(WaypointEntry& entry, int index);
std::string_view remove(WaypointEntry& entry, int index);

bool record_spawn(WaypointEntry& entry, Vec2 at, bool inferred);  // returns true if it was unknown
void sanitize(WaypointEntry& entry);                              // removes invalid entries

}

}
