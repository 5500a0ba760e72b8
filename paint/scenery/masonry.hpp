#pragma once

#include "engine/base/rng.hpp"
#include "paint/toolbox/planes.hpp"

#include <vector>

// Natural stones and masonry.
namespace qf::paint {

using Solids = std::vector<PlaneSolid>;

struct StoneLook {
    Ramp stone, cover;
    int seed = 1;
    float covered = 0.3f;  // how much moss or snow covers surfaces that face upwards
    float grain = 0.5f;
    float mixed = 0.5f;  // how much the tones of neighbouring stones differ
};
Surface stone(const StoneLook& look);

// Cut blocks in rows, with sizes in whole pixels.
Surface courses(const Ramp& stone, int high, int wide, float lighter = 0);
Surface timber(const Ramp& wood, int seed);

PlaneSolid boulder(Vec2 at, Vec3 half, Rng& rng, int material = 0);  // half its width, depth, and its height

// A standing thing with many sides, like a post or a barrel. It is less deep than wide, which looks round.
PlaneSolid drum(Vec3 foot, float radius, float high, int sides = 14, int material = 0, float taper = 0);
PlaneSolid pole(Vec3 center, Vec3 axis, float radius, float half_length, int material = 0);

struct Pier {
    Vec2 at;
    float half_width = 6, depth = 9, high = 27, course = 6.5f;
};
void pier(Solids& into, const Pier& pier, Rng& rng, int material = 0);

struct Arch {
    Vec3 center;
    float inner = 11, outer = 21, depth = 8;
    float from = 0, to = pi;  // angles, from the right over the top
    int stones = 8;
};
void arch(Solids& into, const Arch& arch, Rng& rng, int material = 0);

// A roof over a rectangle, its ridge from left to right.
struct Roof {
    float left, right, back, front, eave, ridge, thickness = 3;
};
void roof(Solids& into, const Roof& roof, int material = 0);

void finish_masonry(Painting& painting);

}
