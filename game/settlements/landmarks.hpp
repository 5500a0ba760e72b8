#pragma once

#include "game/career/world_marks.hpp"
#include "game/settlements/hunt_refuge.hpp"
#include "game/world/world.hpp"

#include <set>

namespace qf {

// A place in the wild that is worth a visit.
struct Landmark {
    enum class Kind : std::uint8_t { settled, sight, great_sight };
    Kind kind = Kind::sight;
    std::string name;  // the key of its text
    Vec2 at{0, 0};
    float reach = 0;         // distance at which a hunter has found it
    bool has_plate = false;  // its name is shown there anyway
    bool operator==(const Landmark& other) const { return at == other.at && name == other.name; }
};

// Suggests a destination to hunters without a plan: the best place nearby that they haven't seen yet, in
// countries that suit their level.
class Landmarks {
public:
    explicit Landmarks(const World& world, const std::vector<MarkedTile>& found = {})
        : world_(world), refuge_(world), found_(found.begin(), found.end()) {}

    // To be called now and then. Returns the place that has just been found, if any.
    std::optional<Landmark> look_around(Vec2 hunter, int level);
    const std::optional<Landmark>& next() const { return next_; }
    std::size_t found_count() const { return found_.size(); }

private:
    std::vector<Landmark> around() const;
    static MarkedTile mark_of(const Landmark& place) { return {tile_of(place.at).x, tile_of(place.at).y}; }
    bool is_found(const Landmark& place) const { return found_.contains(mark_of(place)); }

    const World& world_;
    const HuntRefuge refuge_;
    std::set<MarkedTile> found_;
    std::optional<Landmark> next_;
};

}
