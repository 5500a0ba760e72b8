#pragma once

#include "game/land/worldgen/arithmetic.hpp"

#include <vector>

namespace qf::worldgen {

// A polyline across the land, in tiles, that a mountain range or a river follows.
class Course {
public:
    void lead_to(Vec2i corner) { corners_.push_back(corner); }

    struct Foot {
        int distance, along;  // from the tile to the line; from the line's start to the nearest point
    };
    Foot nearest(Vec2i tile) const;

private:
    std::vector<Vec2i> corners_;
};

}
