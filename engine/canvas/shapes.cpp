/*
 * Turns shapes into vertices and passes them to the recording with the current transform, batch
 * and order. Lines, polylines and segments all go through stroke(), and disks and rings through
 * arc(). Those two make quads a little larger than the shape and store in `custom` the
 * measurements from which the shader finds the edge. Polygons and free triangles are recorded as
 * meshes instead.
 */
#include "engine/canvas/canvas.hpp"
#include "engine/canvas/recording.hpp"
#include "engine/canvas/triangulate.hpp"

#include <algorithm>

// Straight and round shapes. Strokes, rings and disks are quads whose edges are computed by canvas.glsl, so
// that they are smooth at any size.
namespace qf {

void Canvas::rect(Rect rect, Color color) { quad(state_.transform, rect, {{0, 0}, {1, 1}}, filled(color)); }

void Canvas::dot(Vec2 at, Color color, float size) { rect({glm::round(at), Vec2(size)}, color); }

void Canvas::outline(Rect rect, Color color, float width) {
    // Keeps opposite bars from overlapping: a 10x4 rectangle with width 3 gets width 2, so the
    // upper and lower bars fill it and the side bars have no height.
    width = std::min({width, rect.size.x / 2, rect.size.y / 2});
    Vec2 from = rect.pos, to = rect.end();
    this->rect({from, {rect.size.x, width}}, color);
    this->rect({{from.x, to.y - width}, {rect.size.x, width}}, color);
    // The side bars leave out the corners, which a translucent colour would otherwise cover twice.
    this->rect({{from.x, from.y + width}, {width, rect.size.y - 2 * width}}, color);
    this->rect({{to.x - width, from.y + width}, {width, rect.size.y - 2 * width}}, color);
}

// --- strokes ---

namespace {

// The offset from a point of a line to its right edge, if the line's half width is 1. Very sharp corners are
// cut off.
Vec2 to_edge(Vec2 way_in, Vec2 way_out) {
    Vec2 in(-way_in.y, way_in.x), out(-way_out.y, way_out.x);
    constexpr float most = 4;
    // Gives the point where both edges meet. Going right and then along +y, the offsets (0, 1) and
    // (-1, 0) give (-1, 1). The lower bound avoids dividing by zero when the line turns straight
    // back.
    Vec2 corner = (in + out) / std::max(1 + glm::dot(in, out), 1e-3f);
    float length = glm::length(corner);
    return length > most ? corner * (most / length) : corner;
}

}

// One quad per segment, mitred where two meet, so that nothing is drawn twice.
void Canvas::stroke(std::span<const Vec2> given, Color color, Stroke stroke, bool closed) {
    std::vector<Vec2> points;
    // Points that nearly coincide are dropped, since a segment between them has no usable
    // direction.
    for (Vec2 point : given)
        if (points.empty() || glm::length(point - points.back()) > 1e-3f) points.push_back(point);
    // A closed line adds the segment back to its start itself, so a repeated first point at the
    // end is removed.
    if (closed && points.size() > 2 && glm::length(points.front() - points.back()) <= 1e-3f)
        points.pop_back();
    if (points.size() < 2) return;

    std::size_t count = points.size(), stretches = closed ? count : count - 1;
    float half = stroke.width / 2, margin = pixel(), reach = half + margin, whole = 0;
    // Indices wrap around, so for a closed line way(count - 1) is the segment that leads back to
    // the start.
    auto way = [&](std::size_t i) { return direction_of(points[(i + 1) % count] - points[i % count]); };
    for (std::size_t i = 0; i < stretches; ++i) whole += glm::length(points[(i + 1) % count] - points[i]);

    PackedVertex corner = filled(color);
    corner.look |= static_cast<std::uint8_t>(Look::stroke) | (stroke.smooth ? 0 : jagged_edge);
    float start = 0;
    for (std::size_t i = 0; i < stretches; ++i) {
        Vec2 from = points[i], to = points[(i + 1) % count], along = way(i);
        float length = glm::length(to - from);
        bool first = !closed && i == 0, last = !closed && i + 1 == stretches;
        Vec2 from_edge = to_edge(first ? along : way(i + count - 1), along) * reach;
        Vec2 end_edge = to_edge(along, last ? along : way(i + 1)) * reach;
        // Only the open ends are lengthened, to leave room for the smooth edge. Inner ends have to
        // meet their neighbours exactly.
        if (first) from -= along * margin;
        if (last) to += along * margin;

        const std::array<Vec2, 4> places{from + from_edge, to + end_edge, to - end_edge, from - from_edge};
        std::array<PackedVertex, 4> corners;
        for (std::size_t c = 0; c < 4; ++c) {
            // Distances run on along the whole line: for (0, 0), (10, 0), (10, 5) the second
            // segment starts at 10 and `whole` is 15. They are measured from the original point,
            // so the lengthened start lies slightly below 0.
            float distance = start + glm::dot(places[c] - points[i], along);
            corners[c] = corner;
            corners[c].place = state_.transform(places[c]);
            // A closed line has no ends, so its corners claim to be in the middle of an enormous
            // one.
            corners[c].custom = closed ? Custom{c < 2 ? reach : -reach, half, 1e6f, 2e6f}
                                       : Custom{c < 2 ? reach : -reach, half, distance, whole};
        }
        recording_.quad(order(), state_.batch, corners);
        start += length;
    }
}

void Canvas::line(Vec2 from, Vec2 to, Color color, Stroke stroke) {
    const Vec2 points[] = {from, to};
    this->stroke(points, color, stroke, false);
}

void Canvas::polyline(std::span<const Vec2> points, Color color, Stroke stroke, bool closed) {
    // Closing a line of two points would draw the same segment back over itself.
    this->stroke(points, color, stroke, closed && points.size() > 2);
}

void Canvas::segments(std::span<const Vec2> pairs, Color color, Stroke stroke) {
    // A last point without a partner is ignored.
    for (std::size_t i = 0; i + 1 < pairs.size(); i += 2)
        this->stroke(pairs.subspan(i, 2), color, stroke, false);
}

// --- round shapes ---

// A disk is a ring as wide as its radius, around its centre.
void Canvas::disk(Vec2 center, float radius, Color color) {
    if (radius > 0) ring(center, 0, color, {radius * 2});
}

void Canvas::ring(Vec2 center, float radius, Color color, Stroke stroke) {
    arc(center, radius, 0, tau, color, stroke);
}

void Canvas::arc(Vec2 center, float radius, float from, float to, Color color, Stroke stroke) {
    float half_angle = std::abs(to - from) / 2, half_width = stroke.width / 2,
          reach = radius + half_width + pixel();
    if (half_angle <= 0 || radius < 0) return;
    // For the shader, the arc is turned so that its middle is on the right.
    std::array<float, 3> ends{std::cos(half_angle), std::sin(half_angle), 0};
    // A full turn or more has no ends, so it gets fixed values that don't depend on the angles.
    if (half_angle >= pi) ends = {0, 0, -1e6f};
    Transform turn = Transform::turn(-(from + to) / 2);

    PackedVertex corner = filled(color);
    corner.look |= static_cast<std::uint8_t>(Look::ring) | (stroke.smooth ? 0 : jagged_edge);
    std::array<PackedVertex, 4> corners;
    constexpr std::array<Vec2, 4> aside{Vec2(-1, -1), Vec2(1, -1), Vec2(1, 1), Vec2(-1, 1)};
    for (std::size_t c = 0; c < 4; ++c) {
        // Only the shader's coordinates are turned, while the quad itself stays straight. An arc
        // from 0 to 90 degrees is turned by -45, so it reaches from -45 to 45 around the right.
        Vec2 turned = turn(aside[c] * reach);
        corners[c] = corner;
        corners[c].place = state_.transform(center + aside[c] * reach);
        corners[c].custom = {turned.x, turned.y, radius, half_width, ends[0], ends[1], ends[2]};
    }
    recording_.quad(order(), state_.batch, corners);
}

// --- custom shapes ---

// The edge fades out over one window pixel.
void Canvas::polygon(std::span<const Vec2> points, Color color) {
    std::size_t count = points.size();
    if (count < 3) return;
    // The sign follows the direction in which the points go round, so that the offset points
    // outwards either way. Half a pixel on both sides of the edge makes up the fade.
    float outwards = (doubled_signed_area(points) > 0 ? -0.5f : 0.5f) * pixel();
    std::vector<PackedVertex> corners;
    std::vector<std::uint32_t> indices = triangulated(points);
    for (std::uint32_t& index : indices) index *= 2;  // each point has an opaque and a transparent vertex
    PackedVertex solid = filled(color), clear = filled(color.with_alpha(0));
    for (std::size_t i = 0; i < count; ++i) {
        Vec2 before = points[(i + count - 1) % count], here = points[i], after = points[(i + 1) % count];
        Vec2 edge = to_edge(direction_of(here - before), direction_of(after - here)) * outwards;
        solid.place = state_.transform(here - edge);
        clear.place = state_.transform(here + edge);
        corners.insert(corners.end(), {solid, clear});
        auto inner = static_cast<std::uint32_t>(i * 2),
             next = static_cast<std::uint32_t>((i + 1) % count * 2);
        // Two triangles per side join the opaque edge to the transparent one. The last side wraps
        // around to vertices 0 and 1.
        indices.insert(indices.end(), {inner, inner + 1, next + 1, inner, next + 1, next});
    }
    recording_.triangles(order(), state_.batch, corners, indices);
}

void Canvas::triangles(std::span<const Vertex> vertices, std::span<const std::uint16_t> indices,
                       const Picture& picture) {
    PackedVertex corner = picture ? pictured(picture, {}) : filled({});
    Vec2 scale = picture ? picture.pixels.size / picture.size : Vec2(1);
    std::vector<PackedVertex> corners(vertices.size(), corner);
    for (std::size_t i = 0; i < vertices.size(); ++i) {
        corners[i].place = state_.transform(vertices[i].place);
        // Converts from the picture's logical size to its pixels: if 24 units are stored in 48
        // pixels, 12 lands 24 pixels from the picture's corner.
        corners[i].uv += picture.pixels.pos + vertices[i].uv * scale;
        corners[i].color = packed(vertices[i].color * state_.tint);
        corners[i].custom = vertices[i].custom;
    }
    std::vector<std::uint32_t> whole;
    for (std::size_t i = 0; i + 2 < indices.size(); i += 3) {
        // Only the triangle that names a vertex out of range is left out. The others are still
        // drawn, and one or two leftover indices are ignored.
        if (std::max({indices[i], indices[i + 1], indices[i + 2]}) >= vertices.size()) continue;
        whole.insert(whole.end(), {indices[i], indices[i + 1], indices[i + 2]});
    }
    recording_.triangles(order(), state_.batch, corners, whole);
}

}
