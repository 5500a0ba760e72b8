/*
 * Draws solids bounded by planes by sending one ray per pixel towards the viewer and keeping the
 * solid that it leaves last. View traces the whole picture first, because rims and creases come
 * from comparing a pixel with its neighbours. Then build hands each touch to the surface of its
 * material and stores the paint with a normal and a depth.
 */
#include "paint/toolbox/planes.hpp"

#include <limits>

namespace qf::paint {

namespace {

const Vec3 to_viewer{0, 1, 1};   // all points along this direction share a pixel
constexpr float overlap = 2.5f;  // how much nearer a solid must be to count as in front, not as touching
constexpr float far_away = 1e9f;

struct Span {
    float from = -far_away, to = far_away;
    int face = -1;
};  // the part of a ray inside a solid

// Each plane shortens the span: those facing along the ray limit its end, the others its start,
// and a parallel one only rules out rays outside it. For a box with y from 0 to 8 and z from 0 to
// 10, a ray towards the viewer from y = 3, z = 0 ends at min(5, 10) = 5, on the front. From y = -4
// it ends at min(12, 10) = 10, on the top.
bool cross(const PlaneSolid& solid, Vec3 start, Vec3 direction, Span& span) {
    span = {};
    for (std::size_t i = 0; i < solid.faces.size(); ++i) {
        float along = glm::dot(solid.faces[i].normal, direction);
        float left = solid.faces[i].distance - glm::dot(solid.faces[i].normal, start);
        if (std::abs(along) < 1e-6f) {
            if (left < 0) return false;
        } else if (along > 0) {
            if (left / along < span.to) span.to = left / along, span.face = static_cast<int>(i);
        } else {
            span.from = std::max(span.from, left / along);
        }
    }
    return span.from < span.to;
}

bool shaded(std::span<const PlaneSolid> solids, Vec3 place, Vec3 towards) {
    for (const PlaneSolid& solid : solids) {
        Span span;
        // A solid throws a shadow only if it begins within 90 steps and the ray runs through more
        // than 0.8 of it, so grazed corners don't count.
        if (cross(solid, place, towards, span) && span.to > 0.6f && span.from < 90 &&
            span.to - std::max(span.from, 0.0f) > 0.8f)
            return true;
    }
    return false;
}

struct Seen {
    Touch touch;
    float depth = -far_away;
};

Seen look(std::span<const PlaneSolid> solids, Vec3 start) {
    Seen seen;
    for (std::size_t i = 0; i < solids.size(); ++i) {
        Span span;
        // Rays start at z = 0 and rise by 1 per step, so the depth is also the height of the
        // point, and nothing at or below the ground shows. At equal depth the earlier solid stays.
        if (!cross(solids[i], start, to_viewer, span) || span.to <= seen.depth || span.to <= 0) continue;
        seen.depth = span.to;
        seen.touch.solid = static_cast<int>(i);
        seen.touch.face = span.face;
    }
    if (seen.touch.solid < 0) return seen;
    Touch& touch = seen.touch;
    touch.normal =
        solids[static_cast<std::size_t>(touch.solid)].faces[static_cast<std::size_t>(touch.face)].normal;
    touch.place = start + to_viewer * seen.depth;
    touch.lit = std::max(0.0f, glm::dot(touch.normal, light));
    // The start is lifted off the face, or rounding could let the solid shade itself.
    if (touch.lit > 0 && shaded(solids, touch.place + touch.normal * 0.7f, light)) touch.lit *= 0.35f;
    return seen;
}

// The traced pixels, so that each can be compared with its neighbours.
class View {
public:
    View(const Painting& like, std::span<const PlaneSolid> solids) : from_(like.from()), to_(like.to()) {
        for (int y = from_.y; y < to_.y; ++y)
            for (int x = from_.x; x < to_.x; ++x) seen_.push_back(look(solids, Vec3(Vec2(x, y) + 0.5f, 0)));
    }

    const Seen& at(int x, int y) const {
        static const Seen nothing{};
        if (x < from_.x || y < from_.y || x >= to_.x || y >= to_.y) return nothing;
        return seen_[static_cast<std::size_t>(y - from_.y) * static_cast<std::size_t>(to_.x - from_.x) +
                     static_cast<std::size_t>(x - from_.x)];
    }

    int edge(int x, int y) const {
        const Seen& here = at(x, y);
        auto hides = [&](int dx, int dy) { return at(x + dx, y + dy).depth > here.depth + overlap; };
        auto joins = [&](int dx, int dy) {  // another solid that touches this one
            const Seen& next = at(x + dx, y + dy);
            return next.touch.solid >= 0 && next.touch.solid != here.touch.solid &&
                   std::abs(next.depth - here.depth) <= overlap;
        };
        // Creases win over rims. Touching solids are compared only to the right and below, so that
        // their seam is one pixel wide instead of two.
        if (hides(0, -1) || hides(-1, 0) || hides(1, 0) || joins(1, 0) || joins(0, 1)) return -1;
        auto falls_away = [&](int dx, int dy) { return at(x + dx, y + dy).depth < here.depth - overlap; };
        const Touch& below = at(x, y + 1).touch;
        // The last row of a face before the same solid turns steeper, like the front edge of a
        // roof or step.
        bool brink = below.solid == here.touch.solid && below.face != here.touch.face &&
                     below.normal.z < here.touch.normal.z - 0.15f;
        return falls_away(0, -1) || falls_away(-1, 0) || brink ? 1 : 0;
    }

private:
    Vec2i from_, to_;
    std::vector<Seen> seen_;
};

}

// Keeps the side that the normal points away from. Cuts can be chained.
PlaneSolid& PlaneSolid::cut(Vec3 normal, Vec3 through) {
    normal = unit(normal);
    faces.push_back({normal, glm::dot(normal, through)});
    return *this;
}

PlaneSolid box(Vec3 from, Vec3 to, int material) {
    return {{{{1, 0, 0}, to.x},
             {{-1, 0, 0}, -from.x},
             {{0, 1, 0}, to.y},
             {{0, -1, 0}, -from.y},
             {{0, 0, 1}, to.z},
             {{0, 0, -1}, -from.z}},
            material};
}

Dab paint_of(const Ramp& ramp, float level) {
    int step = std::clamp(step_of(level), 0, ramp.top());
    return {ramp, step, ramp[step]};
}

void build(Painting& into, std::span<const PlaneSolid> solids, std::span<const Surface> materials) {
    const View view(into, solids);
    for (int y = into.from().y; y < into.to().y; ++y)
        for (int x = into.from().x; x < into.to().x; ++x) {
            const Seen& seen = view.at(x, y);
            if (seen.touch.solid < 0) continue;
            Touch touch = seen.touch;
            touch.edge = view.edge(x, y);
            Dab dab =
                materials[static_cast<std::size_t>(solids[static_cast<std::size_t>(touch.solid)].material)](
                    touch);
            if (dab.clear()) continue;
            Vec3 n = touch.normal;
            // Turns the model's axes into those of the picture: a top, (0, 0, 1), becomes (0,
            // -0.7, 0.5), which faces up and outwards. The length isn't 1, so finish has to
            // normalise it.
            dab.normal = {n.x, 0.3f * n.y - 0.7f * n.z, 0.7f * n.y + 0.5f * n.z};
            dab.depth = seen.depth;
            into.put(x, y, dab);
        }
}

}
