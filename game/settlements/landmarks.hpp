#pragma once

#include "game/career/world_marks.hpp"
#include "game/settlements/hunt_refuge.hpp"
#include "game/world/world.hpp"

#include <set>

namespace qf {

// A place of the wild that is worth the walk.
struct Landmark {
    enum class Kind : std::uint8_t { settled, sight, great_sight };
    Kind kind = Kind::sight;
    std::string name;  // the key of its text
    Vec2 at{0, 0};
    float reach = 0;         // who comes so near has found it
    bool has_plate = false;  // its name stands there anyway
    bool operator==(const Landmark& other) const { return at == other.at && name == other.name; }
};

// Gives hunters without a plan somewhere to go: the best of the places around that they haven't seen yet, in
// countries that they can stand up to.
class Landmarks {
public:
    explicit Landmarks(const World& world, const std::vector<MarkedTile>& found = {})
        : world_(world), refuge_(world), found_(found.begin(), found.end()) {}

    // Now and then. Answers with what was found just now.
    std::optional<Landmark> look_around(Vec2 hunter, int level);
    const std::optional<Landmark>& next() const { return next_; }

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
