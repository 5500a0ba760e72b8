#pragma once

#include "paint/toolbox/painting.hpp"

#include <functional>
#include <span>

// Models of built or broken things: rocks, masonry, houses, fences. Solids are bounded by planes, and each
// face has a single tone. A point is drawn at (x, y - z), so that neither depth nor height is foreshortened.
namespace qf::paint {

struct Plane {
    Vec3 normal;
    float distance;
};

struct PlaneSolid {
    std::vector<Plane> faces;
    int material = 0;
    PlaneSolid& cut(Vec3 normal, Vec3 through);
};
PlaneSolid box(Vec3 from, Vec3 to, int material = 0);

// What a `Surface` knows about the pixel that it colours.
struct Touch {
    Vec3 place, normal;
    float lit = 0;  // 0 to 1, shadows of other solids included
    int solid = -1, face = 0;
    int edge = 0;  // 1: a lit rim, -1: a crease behind something nearer
};
// Returns the paint for that pixel; a transparent dab leaves a hole.
using Surface = std::function<Dab(const Touch&)>;
Dab paint_of(const Ramp& ramp, float level);

void build(Painting& into, std::span<const PlaneSolid> solids, std::span<const Surface> materials);

}
