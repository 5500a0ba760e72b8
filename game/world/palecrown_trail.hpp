#pragma once

#include "game/land/world_window.hpp"

#include <span>

namespace qf {

// The trail over the mountains, in world coordinates. It slows bodies that climb it, and makes flyers rise.
class PalecrownTrail {
public:
    explicit PalecrownTrail(const PalecrownTrailRecord& record);

    Vec2 ground_stride(Vec2 at, Vec2 step) const;  // a step on foot, shortened uphill
    float flight_relief(Vec2 at) const;            // the height of flyers there: 1 above its saddle

    struct Point {
        Vec2 place;
        float height;  // in tiles
    };
    const std::vector<Point>& points() const { return points_; }
    float half_width() const { return half_width_; }  // pixels
    Vec2i chunk_key() const { return chunk_key_; }

private:
    Vec2i chunk_key_;
    float half_width_;
    std::vector<Point> points_;
    Rect bounds_;
};

}
