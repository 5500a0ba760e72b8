#include "paint/toolbox/rays.hpp"

#include <algorithm>

namespace qf::paint::rays {

// --- distances ---

static Plate plate_of(const ClaySolid& solid) {
    Plate plate;
    plate.normal = glm::cross(solid.b - solid.a, solid.a - solid.c);
    plate.normal2 = glm::dot(plate.normal, plate.normal);
    const Vec3 corners[3] = {solid.a, solid.b, solid.c};
    for (std::size_t i = 0; i < 3; ++i) {
        const Vec3 edge = corners[(i + 1) % 3] - corners[i];
        plate.edges[i] = {corners[i], edge, glm::cross(edge, plate.normal), glm::dot(edge, edge)};
    }
    return plate;
}

// To its face where the point lies above that, otherwise to the nearest edge that it lies beyond.
static float distance_to(const Plate& plate, Vec3 point) {
    float nearest = nowhere;
    for (const Plate::Edge& edge : plate.edges) {
        const Vec3 at = point - edge.from;
        if (glm::dot(edge.inwards, at) >= 0) continue;
        const Vec3 out = edge.along * share(glm::dot(edge.along, at) / edge.length2) - at;
        nearest = std::min(nearest, glm::dot(out, out));
    }
    if (nearest < nowhere) return std::sqrt(nearest);
    const float above = glm::dot(plate.normal, point - plate.edges[0].from);
    return std::sqrt(above * above / plate.normal2);
}

float Ready::distance(Vec3 point) const {
    const ClaySolid& s = *solid;
    switch (s.kind) {
        case ClaySolid::Kind::limb: {
            Vec3 bone = s.b - s.a, at = point - s.a;
            float t = share(glm::dot(at, bone) / std::max(glm::dot(bone, bone), 1e-6f));
            return glm::length(at - bone * t) - qf::lerp(s.radius_a, s.radius_b, t);
        }
        case ClaySolid::Kind::egg: {
            Vec3 at = s.local(point) * per_half, steep = at * per_half;
            float out = glm::length(at), slope = glm::length(steep);
            return slope < 1e-6f ? -std::min({s.b.x, s.b.y, s.b.z}) : out * (out - 1) / slope;
        }
        case ClaySolid::Kind::block: {
            Vec3 out = glm::abs(s.local(point)) - s.b + s.radius_a;
            return glm::length(glm::max(out, Vec3(0))) + std::min(std::max({out.x, out.y, out.z}), 0.0f) -
                   s.radius_a;
        }
        case ClaySolid::Kind::plate: break;
    }
    return distance_to(plate, point) - s.radius_a;
}

// --- making ready ---

static Ready with_ball(const ClaySolid& solid) {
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

std::vector<Ready> made_ready(std::span<const ClaySolid> all) {
    std::vector<Ready> solids;
    for (const ClaySolid& solid : all) solids.push_back(with_ball(solid));
    for (Ready& one : solids)
        for (const Ready& other : solids) {
            if (other.solid->part != one.solid->part || other.solid->melt <= one.pull) continue;
            float apart = glm::length(other.middle - one.middle) - other.reach - one.reach;
            if (apart < other.solid->melt) one.pull = other.solid->melt;
        }
    std::stable_sort(solids.begin(), solids.end(), [](const Ready& a, const Ready& b) {
        return a.solid->part != b.solid->part ? a.solid->part < b.solid->part
                                              : a.solid->carves < b.solid->carves;
    });
    return solids;
}

// --- looking ---

float field(const Few& solids, Vec3 point, float bound, const ClaySolid** owner) {
    float best = nowhere, here = nowhere, nearest = nowhere;  // of all parts; of this part, melted and plain
    const ClaySolid *best_owner = nullptr, *here_owner = nullptr;
    int part = -1;
    for (const Ready* ready : solids) {
        const ClaySolid& solid = *ready->solid;
        if (solid.part != part) {
            if (here < best) best = here, best_owner = here_owner;
            part = solid.part;
            here = nearest = nowhere;
            here_owner = nullptr;
        }
        Vec3 away = point - ready->middle;
        float matters = std::min({best, here, bound}) + ready->reach + ready->pull;
        if (solid.carves) matters = ready->reach + std::max(0.0f, -here);
        if (glm::dot(away, away) > matters * matters) continue;
        float distance = ready->distance(point);
        if (solid.carves) {
            if (-distance > here) here = -distance, here_owner = &solid;
            continue;
        }
        if (distance < nearest) nearest = distance, here_owner = &solid;
        float meet = solid.melt > 0 ? std::max(solid.melt - std::abs(here - distance), 0.0f) / solid.melt : 0;
        here = std::min(here, distance) - meet * meet * solid.melt / 4;
    }
    if (here < best) best = here, best_owner = here_owner;
    if (owner) *owner = best_owner;
    return best;
}

Met follow(const Ray& ray, Vec3 base, Vec3 to_start, float start) {
    Met met;
    float along = std::min(ray.from, start), bound = nowhere;
    for (int i = 0; i < 96 && along > ray.to; ++i) {
        float distance = field(ray.solids, base + to_start * along, bound, &met.solid);
        if (distance < touching) {
            met.along = along;
            return met;
        }
        float step = std::max(distance * 0.9f, 0.06f);
        along -= step;
        bound = distance + step;
    }
    return {};
}

}
