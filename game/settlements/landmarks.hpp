#pragma once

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

// Gives hunters without a plan somewhere to go: the best of the places around that they haven't seen yet.
class Landmarks {
public:
    explicit Landmarks(const World& world) : world_(world), refuge_(world) {}

    // Now and then. Answers with what was found just now.
    std::optional<Landmark> look_around(Vec2 hunter);
    const std::optional<Landmark>& next() const { return next_; }

private:
    std::vector<Landmark> around() const;
    bool is_found(const Landmark& place) const { return found_.contains({place.at.x, place.at.y}); }

    const World& world_;
    const HuntRefuge refuge_;
    std::set<std::pair<float, float>> found_;
    std::optional<Landmark> next_;
};

}
