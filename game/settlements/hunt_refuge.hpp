#pragma once

#include "game/world/world.hpp"

#include <string>

namespace qf {

// The small settlements along the trails. Hunters can travel between them, and no creatures appear there by
// themselves, but those that follow a hunter there still attack.
class HuntRefuge {
public:
    static constexpr float reach = 105;  // distance from its middle at which a hunter has arrived

    explicit HuntRefuge(const World& world) : world_(world) {}

    std::optional<Vec2> site_at(Vec2 at) const;  // the middle of the refuge in the chunk of that point
    bool contains(Vec2 at) const;                // within its yard
    bool may_contain(Vec2 at) const;             // also where the land isn't loaded yet
    bool permits_natural_spawn(Vec2 at) const;   // far enough from it for packs and swarms
    std::vector<Vec2> loaded_sites() const;      // their middles
    std::optional<Vec2> near(Vec2 at) const;     // the one whose name is shown there
    std::string site_id(Vec2 at) const;          // identifies it in the saved wounds of its people
    std::string primary_site_id() const { return site_id({0, 0}); }

private:
    const World& world_;
};

}
