#include "view/world/trail_strip.hpp"

#include "view/kit/depths.hpp"

#include <algorithm>

namespace qf {

namespace {

Vec2 aside(Vec2 from, Vec2 to) { return left_of(direction_of(to - from)); }

// Adds both edges beside each point, as far apart in bends as on straight stretches.
void draw_ribbon(Canvas& canvas, const PalecrownTrail& trail) {
    constexpr float sharpest = 0.65f;
    const auto& points = trail.points();
    std::vector<Vertex> vertices;
    std::vector<std::uint16_t> indices;
    const float summit = std::max(std::ranges::max(points, {}, &PalecrownTrail::Point::height).height, 1.0f);
    float length = 0;
    for (std::size_t i = 0; i < points.size(); ++i) {
        const Vec2 here = points[i].place, last = points[i > 0 ? i - 1 : i].place;
        const Vec2 before = aside(last, here),
                   after = aside(here, points[std::min(i + 1, points.size() - 1)].place);
        const Vec2 both = direction_of(before + after);
        const Vec2 offset =
            both * trail.half_width() / std::max({sharpest, glm::dot(both, before), glm::dot(both, after)});
        length += glm::distance(last, here);
        const float height = points[i].height / summit;
        vertices.push_back({.place = here + offset, .custom = {-1, length, height}});
        vertices.push_back({.place = here - offset, .custom = {1, length, height}});
        if (i == 0) continue;
        const auto n = static_cast<std::uint16_t>(2 * i);
        for (int corner : {-2, -1, 0, -1, 1, 0}) indices.push_back(static_cast<std::uint16_t>(n + corner));
    }
    canvas.triangles(vertices, indices);
}

}

void TrailStrip::draw(Canvas& canvas) {
    const auto& trail = world_.palecrown_trail();
    if (!trail || trail->points().empty() || !world_.chunk(trail->chunk_key())) return;
    if (!mesh_) mesh_ = canvas.mesh_of([&](Canvas& ground) { draw_ribbon(ground, *trail); });
    auto scope = canvas.push();
    canvas.depth(depth::relief);
    canvas.mesh(mesh_, &program_);
}

}
