#pragma once

#include "engine/base/geometry.hpp"

#include <vector>

namespace qf {

// Where the hunter stands in the courtyard, and how they get about: by key, by stick, or to where one
// pressed. Nobody walks through the ring.
class PlazaWalk {
public:
    Vec2 at;
    Vec2 stick{0, 0};  // as it was last told
    bool walks = false, faces_left = false;

    PlazaWalk();
    void walk_to(Vec2 point);  // around the ring; where nobody can stand, nothing changes
    void stop() { path_.clear(); }
    bool is_steered(Vec2 keys) const { return direction(keys) != Vec2(0); }  // by the player's hand, just now
    void step(Vec2 keys, float seconds);

private:
    Vec2 direction(Vec2 keys) const;
    void follow_path(float reach);
    void walk(Vec2 by);
    std::vector<Vec2> path_;
};

}
