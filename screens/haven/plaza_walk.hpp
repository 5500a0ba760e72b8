#pragma once

#include "engine/base/geometry.hpp"

#include <vector>

namespace qf {

// The hunter's place in the courtyard, and how they move: by keys, by stick, or to a point that was clicked.
// Nobody can walk through the ring.
class PlazaWalk {
public:
    Vec2 at;
    Vec2 stick{0, 0};  // as last reported
    bool walks = false, faces_left = false;

    PlazaWalk();
    void walk_to(Vec2 point);  // around the ring; ignored if nobody can stand there
    void stop() { path_.clear(); }
    bool is_steered(Vec2 keys) const { return direction(keys) != Vec2(0); }  // by the player, at the moment
    void step(Vec2 keys, float seconds);

private:
    Vec2 direction(Vec2 keys) const;
    void follow_path(float reach);
    void walk(Vec2 by);
    std::vector<Vec2> path_;
};

}
