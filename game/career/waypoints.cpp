/*
 * Keeps the waypoint journal of one world in order. An index from 0 up means a pin, and two
 * negative values stand for the spawn point and for no target. `add` and `remove` keep the target
 * on the right pin when indices change, and names stay unique regardless of case. `sanitize`
 * rebuilds an entry by the same rules.
 */
#include "game/career/waypoints.hpp"

#include "engine/text/lang.hpp"

#include <algorithm>
#include <numbers>
#include <set>
#include <utility>

namespace qf::waypoints {

static bool is_valid(const WaypointSpot& spot) { return valid_position(spot.x, spot.y); }

bool valid_name(std::string_view label) {
    const bool fits = !label.empty() && utf8::length(label) <= max_name && utf8::trimmed(label) == label;
    // The bytes are compared as unsigned, since those of non-ASCII letters could be negative as
    // plain chars and would be refused as control characters.
    return fits && std::ranges::none_of(label, [](unsigned char c) { return c < 32; });
}

// Also refuses infinity, which is what a spot holds until it is set.
bool valid_position(double x, double y) {
    return std::abs(x) <= max_position && std::abs(y) <= max_position;  // false for NaN
}

// --- destinations ---

std::optional<Vec2> position(const WaypointEntry& entry, int index) {
    // Stays null for `no_target`, an index out of range and a spawn that is not recorded.
    const WaypointSpot* spot = nullptr;
    if (index == spawn_target && entry.spawn) spot = &*entry.spawn;
    if (index >= 0 && index < std::ssize(entry.pins)) spot = &entry.pins[static_cast<std::size_t>(index)];
    if (!spot || !is_valid(*spot)) return std::nullopt;
    return Vec2(spot->x, spot->y);
}

std::string title(const WaypointEntry& entry, int index) {
    if (index == spawn_target) return std::string(lang::t("hunt_waypoint_spawn"));
    return index >= 0 && index < std::ssize(entry.pins) ? entry.pins[static_cast<std::size_t>(index)].name
                                                        : "";
}

std::string bearing(Vec2 from, Vec2 to, float tile_size) {
    // Clockwise from east, because y grows downwards: a way of (0, 64) gives 2 eighths, which is
    // "s".
    constexpr std::array<std::string_view, 8> directions{"e", "se", "s", "sw", "w", "nw", "n", "ne"};
    const glm::dvec2 way = glm::dvec2(to) - glm::dvec2(from);
    const auto tiles = static_cast<std::int64_t>(std::round(glm::length(way) / tile_size));
    // Less than half a tile away, a direction would mean nothing.
    if (tiles == 0) return std::string(lang::t("hunt_waypoint_here"));
    const double eighths = std::atan2(way.y, way.x) * 4 / std::numbers::pi;
    // Eighths run from -4 to 4, and adding 8 keeps the remainder positive: straight up is -2, so
    // 6, "n". Both -4 and 4 end at 4, "w".
    const auto direction = static_cast<std::size_t>(static_cast<int>(std::round(eighths)) + 8) % 8;
    const std::string_view word = lang::t("hunt_waypoint_dir_" + std::string(directions[direction]));
    return lang::t("hunt_waypoint_bearing", tiles, word);
}

// --- changes ---

static std::set<std::string> names_taken(const WaypointEntry& entry) {
    std::set<std::string> taken;
    for (const WaypointPin& pin : entry.pins) taken.insert(utf8::lower(pin.name));
    return taken;
}

static std::string default_name(const std::set<std::string>& taken) {
    // `add` refuses a full journal first, so at most 11 names are taken and one of these 12
    // numbers is free, as long as the text includes the number.
    for (int number = 1; number <= max_pins; ++number) {
        std::string name = lang::t("hunt_waypoint_default_name", number);
        if (!taken.contains(utf8::lower(name))) return name;
    }
    return "";
}

// All checks come before the first change, so a refusal leaves the entry as it was. A default name
// has to pass them too.
std::string_view add(WaypointEntry& entry, std::string_view label, Vec2 at, bool track) {
    if (!valid_position(at.x, at.y)) return "hunt_waypoint_cannot_mark";
    if (std::ssize(entry.pins) >= max_pins) return "hunt_waypoint_full";
    const std::set<std::string> taken = names_taken(entry);
    std::string name(utf8::trimmed(label));
    if (name.empty()) name = default_name(taken);
    if (!valid_name(name)) return "hunt_waypoint_invalid_name";
    if (taken.contains(utf8::lower(name))) return "hunt_waypoint_duplicate";
    // Set before the pin is added, while the size is still the index that it will get.
    if (track) entry.target = static_cast<int>(entry.pins.size());
    entry.pins.push_back({{at.x, at.y}, std::move(name)});
    return "";
}

std::string_view target(WaypointEntry& entry, int index) {
    // A target must have a valid position, but `no_target` is accepted as the way to stop
    // tracking.
    if (index != no_target && !position(entry, index)) return "hunt_waypoint_save_error";
    entry.target = index;
    return "";
}

std::string_view remove(WaypointEntry& entry, int index) {
    if (index < 0 || index >= std::ssize(entry.pins)) return "hunt_waypoint_save_error";
    entry.pins.erase(entry.pins.begin() + index);
    // Later pins move down by one. With target 2, removing pin 0 makes it 1, and removing pin 2
    // clears it. The negative targets are below every index, so the next line leaves them alone.
    if (entry.target == index) entry.target = no_target;
    if (entry.target > index) --entry.target;
    return "";
}

bool record_spawn(WaypointEntry& entry, Vec2 at, bool inferred) {
    // The first spawn is accepted even if it is a guess. After that, only a known one can replace
    // a guess, and a known one stays for good.
    const bool better = !entry.spawn || (entry.spawn_inferred.value_or(false) && !inferred);
    if (!better || !valid_position(at.x, at.y)) return false;
    entry.spawn = WaypointSpot{at.x, at.y};
    entry.spawn_inferred = inferred;
    return true;
}

void sanitize(WaypointEntry& entry) {
    if (entry.spawn && !is_valid(*entry.spawn)) entry.spawn.reset();
    // The flag exists exactly when there is a spawn; if it was absent, the spawn counts as known.
    if (entry.spawn)
        entry.spawn_inferred = entry.spawn_inferred.value_or(false);
    else
        entry.spawn_inferred.reset();

    // `wanted` is an index into the old list, so the target stays empty until its pin is found
    // again below.
    const int wanted = std::exchange(entry.target, no_target);
    if (wanted == spawn_target && entry.spawn) entry.target = spawn_target;
    std::vector<WaypointPin> found = std::exchange(entry.pins, {});
    // Cut before the checks: pins beyond the first 12 don't move up to replace invalid ones.
    if (std::ssize(found) > max_pins) found.resize(max_pins);
    std::set<std::string> taken;
    for (int index = 0; WaypointPin & pin : found) {
        const bool sound =
            is_valid(pin) && valid_name(pin.name) && taken.insert(utf8::lower(pin.name)).second;
        // The new size is the pin's new index: if `wanted` is 2 and pin 0 was dropped, the target
        // becomes 1. If the wanted pin is dropped itself, nothing is tracked.
        if (sound && index == wanted) entry.target = static_cast<int>(entry.pins.size());
        if (sound) entry.pins.push_back(std::move(pin));
        ++index;
    }
}

}
