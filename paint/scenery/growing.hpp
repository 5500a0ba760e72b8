#pragma once

#include "paint/scenery/country.hpp"
#include "paint/toolbox/growth.hpp"
#include "paint/toolbox/noise.hpp"

// What trees share: where they stand in the ground. All variants of a tree end in the same rows of pixels.
namespace qf::paint {

inline int whole(float value) { return static_cast<int>(std::floor(value)); }

struct Trunk {
    float width = 5, height = 30;  // half its width, and the height up to which it is visible
    float lean = 0;                // of its upper end
};
void trunk(Painting& into, const Trunk& trunk, const Ramp& bark);
void footing(Painting& into, float width, const Ramp& grass);  // grass that has grown up around it

// The finish of everything that grows.
void finish_growth(Painting& painting);

}
