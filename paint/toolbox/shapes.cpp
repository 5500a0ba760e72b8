/*
 * Builds distance functions as closures that own copies of what they are made of. The basic ones
 * measure to a curve, a segment or edges, and the others combine results by minimum, maximum or
 * offset. The sign tells inside from outside, but the size is only approximate for ovals, tapered
 * limbs and many combinations.
 */
#include "paint/toolbox/shapes.hpp"

#include <algorithm>

namespace qf::paint {

Shape disc(Vec2 center, float radius) {
    return [=](Vec2 p) { return glm::length(p - center) - radius; };
}

Shape oval(Vec2 center, Vec2 radius) {
    return [=](Vec2 p) {
        Vec2 at = (p - center) / radius;
        float out = glm::length(at), slope = glm::length(at / radius);
        // At the middle the quotient would be 0 / 0, so the smaller radius is used there.
        return slope < 1e-5f ? -std::min(radius.x, radius.y) : out * (out - 1) / slope;
    };
}

Shape limb(Vec2 from, Vec2 to, float radius_from, float radius_to) {
    return [=](Vec2 p) {
        Vec2 along = to - from;
        // The lower bound makes a limb without length a disc of `radius_from`.
        float t = std::clamp(glm::dot(p - from, along) / std::max(1e-5f, glm::dot(along, along)), 0.0f, 1.0f);
        return glm::length(p - from - along * t) - qf::lerp(radius_from, radius_to, t);
    };
}

Shape polygon(std::vector<Vec2> corners, float round) {
    return [corners = std::move(corners), round](Vec2 p) {
        float nearest = 1e9f, side = 1;
        for (std::size_t i = 0, j = corners.size() - 1; i < corners.size(); j = i++) {
            Vec2 edge = corners[j] - corners[i], at = p - corners[i];
            Vec2 out = at - edge * std::clamp(glm::dot(at, edge) / glm::dot(edge, edge), 0.0f, 1.0f);
            nearest = std::min(nearest, glm::dot(out, out));
            // The side flips for each edge that a horizontal ray from p crosses. The three
            // comparisons are then all true or all false, depending on the way the edge runs, so
            // corners may be listed in either direction.
            bool below = p.y >= corners[i].y, above = p.y<corners[j].y, left = edge.x * at.y> edge.y * at.x;
            if (below == above && above == left) side = -side;
        }
        return side * std::sqrt(nearest) - round;
    };
}

Shape arc(Vec2 center, float radius, float half_width, float from_degrees, float to_degrees) {
    float middle = (from_degrees + to_degrees) / 360 * pi, half = (to_degrees - from_degrees) / 360 * pi;
    return [=](Vec2 p) {
        // The remainder is at most half a turn, so arcs may cross the angle where a turn begins.
        // Clamping to the ends makes them round.
        float angle = std::clamp(std::remainder(angle_of(p - center) - middle, tau), -half, half) + middle;
        return glm::length(p - center - direction_at(angle) * radius) - half_width;
    };
}

Shape horn(Vec2 center, float radius, float from_degrees, float to_degrees, float width_from,
           float width_to) {
    constexpr int pieces = 9;
    auto joint = [=](int i) {
        return center +
               direction_at(qf::lerp(from_degrees, to_degrees, static_cast<float>(i) / pieces) * pi / 180) *
                   radius;
    };
    auto width = [=](int i) { return qf::lerp(width_from, width_to, static_cast<float>(i) / pieces); };
    Shape whole = limb(joint(0), joint(1), width(0), width(1));
    for (int i = 1; i < pieces; ++i)
        whole = both(whole, limb(joint(i), joint(i + 1), width(i), width(i + 1)));
    return whole;
}

Shape both(Shape a, Shape b) {
    return [=](Vec2 p) { return std::min(a(p), b(p)); };
}
Shape cut(Shape from, Shape hole) {
    return [=](Vec2 p) { return std::max(from(p), -hole(p)); };
}
Shape within(Shape a, Shape b) {
    return [=](Vec2 p) { return std::max(a(p), b(p)); };
}
Shape grown(Shape shape, float by) {
    return [=](Vec2 p) { return shape(p) - by; };
}
Shape melted(Shape a, Shape b, float softness) {
    return [=](Vec2 p) {
        // Shapes melt most where they are equally far away: with 1 and 1 and a softness of 2, the
        // result is 0.5. The softness must be above 0.
        float da = a(p), db = b(p), meet = std::max(softness - std::abs(da - db), 0.0f) / softness;
        return std::min(da, db) - meet * meet * softness / 4;
    };
}

}
