#include "view/effects/storm_arcs.hpp"

namespace qf::storm {

std::vector<Vec2> fractal(Vec2 start, Vec2 end, int depth, Rng& rng, float spread) {
    std::vector<Vec2> path{start, end};
    float deviation = glm::distance(start, end) * spread;
    for (int i = 0; i < depth; ++i, deviation *= 0.53f) {
        std::vector<Vec2> finer;
        for (std::size_t j = 0; j + 1 < path.size(); ++j) {
            const float aside = rng.range(-1.0f, 1.0f), along = rng.range(0.37f, 0.64f);
            const Vec2 way = path[j + 1] - path[j];
            finer.push_back(path[j]);
            finer.push_back(path[j] + way * along + left_of(direction_of(way)) * (aside * deviation));
        }
        finer.push_back(end);
        path = std::move(finer);
    }
    return path;
}

Vec2 Tremble::operator()(Vec2 point) const {
    const float along = glm::clamp(point.x, 0.0f, 1.0f), free = 4 * along * (1 - along);
    const float drift = 0.069f * std::sin(18 * point.x - slow) + 0.026f * std::sin(41 * point.x + fast);
    return point + Vec2(0, free * drift * size);
}

void BoltMesh::stream(const Arc& arc, const Transform& frame, Color tint, float power,
                      const Tremble& tremble) {
    constexpr float unseen = 0.025f;
    constexpr float lit = 0.4f;  // of the width: more would overlap itself where the line bends
    if (power * arc.energy < unseen) return;
    const std::size_t last = arc.path.size() - 1;
    auto point = [&](std::size_t i) { return frame(tremble(arc.path[std::min(i, last)])); };
    Vec2 before = point(0), here = before;
    for (std::size_t i = 0; i <= last; ++i) {
        const float along = static_cast<float>(i) / static_cast<float>(last);
        const Vec2 next = point(i + 1), side = left_of(direction_of(next - before));
        const float pinch = 0.81f + 0.19f * std::sin(1.66f * static_cast<float>(i) + arc.width);
        const float half = std::max(0.5f * lit * arc.width * (1 - along * arc.taper) * pinch, 0.55f);
        const Color color =
            tint.with_alpha(std::min(power * arc.energy * (1 - 0.53f * along * arc.taper), 1.0f));
        for (const float edge : {-1.0f, 1.0f})
            vertices_.push_back({here + side * (edge * half), color, {}, {edge, along, half}});
        if (i > 0) {
            const auto now = static_cast<std::uint16_t>(vertices_.size() - 2);
            for (const int corner : {-2, -1, 0, 0, -1, 1})
                indices_.push_back(static_cast<std::uint16_t>(now + corner));
        }
        before = here;
        here = next;
    }
}

void BoltMesh::quad(const std::array<Vec2, 4>& corners, Color color) {
    const auto first = static_cast<std::uint16_t>(vertices_.size());
    for (const Vec2 corner : corners) vertices_.push_back({corner, color, {}, {}});
    for (const int corner : {0, 1, 2, 0, 2, 3})
        indices_.push_back(static_cast<std::uint16_t>(first + corner));
}

std::span<Vertex> BoltMesh::added_since(std::size_t count) { return std::span(vertices_).subspan(count); }

void BoltMesh::draw(Canvas& canvas) const { canvas.triangles(vertices_, indices_); }

}
