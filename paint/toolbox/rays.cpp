/*
 * Measures how far points are from a clay model, several at once, and follows rays until they
 * touch it. First, prepared gives each solid a bounding ball and sorts them; field relies on that
 * order to merge solids part by part and carve afterwards. Then follow moves each ray on by about
 * the distance that field returns. Prepared solids point into the caller's clay solids, which must
 * outlive them.
 */
#include "paint/toolbox/rays.hpp"

#include <algorithm>

namespace qf::paint::rays {

// --- distances ---

static Plate plate_of(const ClaySolid& solid) {
    Plate plate;
    // The order of the factors matters: with a - c, the cross products below point into the
    // triangle, and with c - a they would point out.
    plate.normal = glm::cross(solid.b - solid.a, solid.a - solid.c);
    plate.normal2 = glm::dot(plate.normal, plate.normal);
    const Vec3 corners[3] = {solid.a, solid.b, solid.c};
    for (std::size_t i = 0; i < 3; ++i) {
        const Vec3 edge = corners[(i + 1) % 3] - corners[i];
        plate.edges[i] = {corners[i], edge, glm::cross(edge, plate.normal), glm::dot(edge, edge)};
    }
    return plate;
}

// The distance to the face if the point is above it, otherwise to the nearest edge.
static Floats distance_to(const Plate& plate, const Points& points) {
    Floats nearest = all(infinity);
    for (const Plate::Edge& edge : plate.edges) {
        const Points at = points - edge.from;
        const LaneMask beyond = dot(edge.inwards, at) < 0;
        if (!any(beyond)) continue;
        const Points out = Points(edge.along) * saturate(dot(edge.along, at) / edge.length2) - at;
        // Distances stay squared until the end. A lane still at infinity lies beyond no edge, so
        // its height above the plane counts instead.
        nearest = beyond ? min(nearest, dot(out, out)) : nearest;
    }
    const Floats above = dot(plate.normal, points - plate.edges[0].from);
    return root(nearest < infinity ? nearest : above * above / plate.normal2);
}

Floats PreparedSolid::distance(const Points& points) const {
    const ClaySolid& s = *solid;
    if (s.kind == ClaySolid::Kind::plate) return distance_to(plate, points) - s.radius_a;
    const Points at = points - s.a;
    if (s.kind == ClaySolid::Kind::limb) {
        const Vec3 bone = s.b - s.a;
        // The minimum covers a bone without length, which becomes a ball of radius_a.
        const Floats part = saturate(dot(at, bone) / std::max(glm::dot(bone, bone), 1e-6f));
        return length(at - Points(bone) * part) - (s.radius_a + (s.radius_b - s.radius_a) * part);
    }
    const Points own{dot(at, s.side), dot(at, s.depth), dot(at, s.along)};
    if (s.kind == ClaySolid::Kind::egg) {
        const Points inside = own * per_half;
        const Floats out = length(inside), slope = length(inside * per_half);
        // An estimate, exact for balls: with half axes of 2 and a point 4 away, out is 2 and slope
        // 1, which gives 2. At the centre the slope is 0, so the smallest half axis is used.
        return slope < 1e-6f ? all(-std::min({s.b.x, s.b.y, s.b.z})) : out * (out - 1) / slope;
    }
    const Points out{abs(own.x) - s.b.x + s.radius_a, abs(own.y) - s.b.y + s.radius_a,
                     abs(own.z) - s.b.z + s.radius_a};
    const Floats none{};
    // The first term counts outside, the second inside. With half sizes of 5 and a radius of 1, a
    // point 8 along one axis gives 4 + 0 - 1 = 3, and the centre gives 0 - 4 - 1 = -5.
    return length({max(out.x, none), max(out.y, none), max(out.z, none)}) +
           min(max(max(out.x, out.y), out.z), none) - s.radius_a;
}

// --- preparation ---

static PreparedSolid with_ball(const ClaySolid& solid) {
    switch (solid.kind) {
        case ClaySolid::Kind::limb:
            return {&solid,
                    lerp(solid.a, solid.b, 0.5f),
                    glm::length(solid.b - solid.a) / 2 + std::max(solid.radius_a, solid.radius_b),
                    solid.melt,
                    {}};
        case ClaySolid::Kind::egg:
            return {&solid, solid.a, std::max({solid.b.x, solid.b.y, solid.b.z}), solid.melt, {}};
        case ClaySolid::Kind::block: return {&solid, solid.a, glm::length(solid.b), solid.melt, {}};
        case ClaySolid::Kind::plate: break;
    }
    Vec3 middle = (solid.a + solid.b + solid.c) / 3.0f;
    float reach = std::max(
        {glm::length(solid.a - middle), glm::length(solid.b - middle), glm::length(solid.c - middle)});
    return {&solid, middle, reach + solid.radius_a, solid.melt, plate_of(solid)};
}

std::vector<PreparedSolid> prepared(std::span<const ClaySolid> all) {
    std::vector<PreparedSolid> solids;
    for (const ClaySolid& solid : all) solids.push_back(with_ball(solid));
    // A neighbour's melt can also move this solid's surface, so the largest one in reach widens
    // the ball test in field. Otherwise merged surfaces would be cut off at the ball.
    for (PreparedSolid& one : solids)
        for (const PreparedSolid& other : solids) {
            if (other.solid->part != one.solid->part || other.solid->melt <= one.pull) continue;
            float apart = glm::length(other.middle - one.middle) - other.reach - one.reach;
            if (apart < other.solid->melt) one.pull = other.solid->melt;
        }
    // Stable, because melting depends on the order of the solids within a part.
    std::stable_sort(solids.begin(), solids.end(), [](const PreparedSolid& a, const PreparedSolid& b) {
        return a.solid->part != b.solid->part ? a.solid->part < b.solid->part
                                              : a.solid->carves < b.solid->carves;
    });
    return solids;
}

// --- tracing ---

Floats field(const Candidates& solids, const Points& points, Floats bound, LaneMask wanted, LaneMask* owner) {
    const LaneMask no_owner = LaneMask{} - 1;
    const Floats none = all(infinity);
    Floats best = none, here = none, nearest = none;  // to all parts; to this one, merged and unmerged
    LaneMask best_owner = no_owner, here_owner = no_owner;
    auto finish_part = [&] {
        const LaneMask nearer = here < best;
        best = nearer ? here : best, best_owner = nearer ? here_owner : best_owner;
    };
    int part = -1;
    for (std::size_t i = 0; i < solids.size(); ++i) {
        const PreparedSolid& ready = *solids[i].ready;
        const ClaySolid& solid = *ready.solid;
        if (solid.part != part) {
            finish_part();
            part = solid.part;
            here = nearest = none;
            here_owner = no_owner;
        }
        const Points away = points - ready.middle;
        Floats matters = min(min(best, here), bound) + ready.reach + ready.pull;
        // Carving matters only where the point is nearer to the carver than it is deep in the
        // clay, or inside the carver.
        if (solid.carves) matters = ready.reach + max(Floats{}, -here);
        const LaneMask near = wanted & solids[i].rays & (dot(away, away) <= matters * matters);
        if (!any(near)) continue;
        const Floats distance = ready.distance(points);
        const LaneMask self = LaneMask{} + static_cast<int>(i);
        if (solid.carves) {
            const LaneMask within = near & (-distance > here);
            here = within ? -distance : here, here_owner = within ? self : here_owner;
            continue;
        }
        const LaneMask nearer = near & (distance < nearest);
        // The owner follows the unmerged distance, as a merged one belongs to several solids.
        nearest = nearer ? distance : nearest, here_owner = nearer ? self : here_owner;
        Floats melted = min(here, distance);
        if (solid.melt > 0) {
            // The surface swells most where both are equally far: with a melt of 4 and both at 2,
            // the result is 2 - 1 = 1. From a difference of 4 on, nothing changes.
            const Floats meet = max(solid.melt - abs(here - distance), Floats{}) / solid.melt;
            melted -= meet * meet * solid.melt / 4;
        }
        here = near ? melted : here;
    }
    finish_part();
    if (owner) *owner = best_owner;
    return best;
}

Hits follow(const Rays& rays, const Points& base, Vec3 to_start, Floats start) {
    Hits hits;
    Floats along = min(rays.from, start), bound = all(infinity);
    LaneMask under_way = along > rays.to;
    for (int i = 0; i < 96 && any(under_way); ++i) {
        LaneMask owner;
        const Floats distance = field(rays.solids, base + Points(to_start) * along, bound, under_way, &owner);
        const LaneMask arrived = under_way & (distance < touching);
        if (any(arrived))
            for (std::size_t lane = 0; lane < lanes; ++lane)
                if (arrived[lane]) {
                    hits.solid[lane] = rays.solids[static_cast<std::size_t>(owner[lane])].ready->solid;
                    hits.along[lane] = along[lane];
                }
        // The tenth held back allows for estimated distances, and the minimum keeps rays along a
        // surface from stalling.
        const Floats step = max(distance * 0.9f, all(0.06f));
        along -= step;
        // After a step the surface can't be farther than this, provided that to_start has length
        // 1. From 10 away, the step is 9 and the bound 19.
        bound = distance + step;
        under_way &= ~arrived & (along > rays.to);
    }
    return hits;
}

}
