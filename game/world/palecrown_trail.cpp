#include "game/world/palecrown_trail.hpp"

#include <algorithm>

namespace qf {

namespace {

// The point between `from` and `to` that is nearest to `place`, as a share of the way: 0 to 1.
float nearest_share(Vec2 from, Vec2 to, Vec2 place) {
    const Vec2 way = to - from;
    const float length2 = glm::dot(way, way);
    return length2 > 0 ? std::clamp(glm::dot(place - from, way) / length2, 0.0f, 1.0f) : 0;
}

}

PalecrownTrail::PalecrownTrail(const PalecrownTrailRecord& record)
    : chunk_key_(record.cx, record.cy), half_width_(static_cast<float>(record.half_width) * tile_px) {
    for (const auto& [x, y, height] : record.points)
        points_.push_back({tile_center(first_tile(chunk_key_) + Vec2i(x, y)), static_cast<float>(height)});
    if (points_.empty()) return;
    Vec2 low = points_.front().place, high = low;
    for (const Point& point : points_) low = glm::min(low, point.place), high = glm::max(high, point.place);
    bounds_ = Rect{low, high - low}.grown(half_width_);
}

// Only climbing is slower, and only on the trail.
Vec2 PalecrownTrail::ground_stride(Vec2 at, Vec2 step) const {
    constexpr float toil = 0.55f;
    if (!bounds_.contains(at)) return step;
    float nearest = half_width_;
    Vec2 grade(0);  // tiles up for each tile along the trail
    for (std::size_t i = 1; i < points_.size(); ++i) {
        const Point &from = points_[i - 1], &to = points_[i];
        const float length = glm::distance(from.place, to.place);
        const float away =
            glm::distance(lerp(from.place, to.place, nearest_share(from.place, to.place, at)), at);
        if (length == 0 || away >= nearest) continue;
        nearest = away;
        grade = (to.place - from.place) / length * ((to.height - from.height) * tile_px / length);
    }
    const float shoulder = 1 - glm::smoothstep(0.6f, 1.0f, nearest / half_width_);
    const float ascent = std::max(glm::dot(grade, direction_of(step)), 0.0f) * shoulder;
    return step / (1 + toil * ascent);
}

float PalecrownTrail::flight_relief(Vec2 at) const {
    constexpr float highest = 28;
    const float reach = 3 * half_width_;
    if (!bounds_.grown(reach).contains(at)) return 0;
    float altitude = 0;
    for (std::size_t i = 1; i < points_.size(); ++i) {
        const Point &from = points_[i - 1], &to = points_[i];
        const float share = nearest_share(from.place, to.place, at);
        const float away = glm::distance(lerp(from.place, to.place, share), at);
        altitude = std::max(
            altitude, lerp(from.height, to.height, share) * (1 - glm::smoothstep(half_width_, reach, away)));
    }
    return std::clamp(altitude / highest, 0.0f, 1.0f);
}

}
