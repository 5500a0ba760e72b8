#pragma once

#include "game/land/worldgen/arithmetic.hpp"

#include <vector>

namespace qf::worldgen {

// A line from corner to corner across the land, in tiles, that a range or a river follows.
class Course {
public:
    void lead_to(Vec2i corner) { corners_.push_back(corner); }

    struct Foot {
        int distance, along;  // from the asking tile to the line; from the line's start to there
    };
    Foot nearest(Vec2i tile) const;

private:
    std::vector<Vec2i> corners_;
};

}
