#pragma once

#include "engine/base/rng.hpp"
#include "paint/toolbox/painting.hpp"

// Plants: crowns and bushes are made of puffs of leaves, trunks and twigs of boughs. Paint the rear ones
// first.
namespace qf::paint {

struct Puff {
    Vec2 center{0, 0};
    float radius = 8, flat = 0.86f;  // height divided by width
};

// An ellipse for shading the whole crown like a ball.
struct Crown {
    Vec2 center{0, 0}, radius{20, 16};
};

// `lighter` shifts every leaf by steps of the ramp; `spacing` is the distance between leaves.
void puff(Painting& into, const Puff& puff, const Crown& crown, const Ramp& leaves, Rng& rng,
          float lighter = 0, float spacing = 1.75f);

struct Bough {
    Vec2 from{0, 0}, to{0, 0};
    float width_from = 2, width_to = 1;  // half widths
};
void bough(Painting& into, const Bough& bough, const Ramp& bark, float lighter = 0, int seed = 1);

}
