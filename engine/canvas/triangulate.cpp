/*
 * Computes signed areas and fills outlines with triangles by cutting off ears. The sign of the
 * whole area gives the winding, and multiplying each turn by it lets the same tests serve both
 * windings. An outline of n points gives n - 2 triangles, and one with fewer than three gives
 * none.
 */
#include "engine/canvas/triangulate.hpp"

#include <algorithm>
#include <numeric>

namespace qf {

namespace {

float turn(Vec2 a, Vec2 b, Vec2 c) { return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x); }

}

float doubled_signed_area(std::span<const Vec2> outline) {
    float area = 0;
    for (std::size_t i = 0; i < outline.size(); ++i) {
        Vec2 a = outline[i], b = outline[(i + 1) % outline.size()];
        area += a.x * b.y - a.y * b.x;
    }
    return area;
}

// Repeatedly cuts off a convex corner that contains no other point.
std::vector<std::uint32_t> triangulated(std::span<const Vec2> outline) {
    std::vector<std::uint32_t> left(outline.size()), triangles;
    std::iota(left.begin(), left.end(), 0u);
    float side = doubled_signed_area(outline) < 0 ? -1.0f : 1.0f;
    auto is_ear = [&](std::size_t i) {
        std::uint32_t a = left[(i + left.size() - 1) % left.size()], b = left[i],
                      c = left[(i + 1) % left.size()];
        // Corners that bend inwards or are straight can't be ears.
        if (turn(outline[a], outline[b], outline[c]) * side <= 0) return false;
        return std::ranges::none_of(left, [&](std::uint32_t p) {
            // The comparisons are strict, so points on an edge, or at the same place as a corner,
            // don't block the ear.
            return p != a && p != b && p != c && turn(outline[a], outline[b], outline[p]) * side > 0 &&
                   turn(outline[b], outline[c], outline[p]) * side > 0 &&
                   turn(outline[c], outline[a], outline[p]) * side > 0;
        });
    };
    // Each round removes one corner, even if no ear is found, so the loop ends.
    while (left.size() > 2) {
        std::size_t ear = 0;
        while (ear < left.size() && !is_ear(ear)) ++ear;
        if (ear == left.size()) ear = 0;  // degenerate or self-intersecting: any corner will do
        triangles.insert(triangles.end(), {left[(ear + left.size() - 1) % left.size()], left[ear],
                                           left[(ear + 1) % left.size()]});
        left.erase(left.begin() + static_cast<std::ptrdiff_t>(ear));
    }
    return triangles;
}

}
