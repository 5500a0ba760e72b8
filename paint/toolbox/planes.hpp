#pragma once

#include "paint/toolbox/painting.hpp"

#include <functional>
#include <span>

// What was built or broken: rocks, masonry, houses, fences. Solids are cut out by planes, each face in one
// tone, and a point of them is drawn at (x, y - z): the ground and what stands on it keep their whole length.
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

// What a material is asked about a pixel.
struct Touch {
    Vec3 place, normal;
    float lit = 0;  // 0 to 1, shadows of other solids included
    int solid = -1, face = 0;
    int edge = 0;  // 1: a rim that catches light, -1: a crease behind something nearer
};
// Answers with the paint for that pixel; a clear dab leaves a hole.
using Surface = std::function<Dab(const Touch&)>;
Dab paint_of(const Ramp& ramp, float level);

void build(Painting& into, std::span<const PlaneSolid> solids, std::span<const Surface> materials);

}
