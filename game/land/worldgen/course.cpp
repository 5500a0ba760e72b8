/*
 * Projects a tile onto each segment of a polyline and keeps the closest foot.
 */
#include "game/land/worldgen/course.hpp"

namespace qf::worldgen {

Course::Foot Course::nearest(Vec2i tile) const {
    Foot best{1 << 28, 0};
    int passed = 0;
    for (std::size_t i = 1; i < corners_.size(); ++i) {
        Vec2i from = corners_[i - 1], way = corners_[i] - from, at = tile - from;
        std::int64_t ahead = std::int64_t{at.x} * way.x + std::int64_t{at.y} * way.y;
        // In 1024ths of the segment: from (0, 0) to (100, 0), tile (25, 7) gives 256, so distance
        // 7 and 25 along. Repeated corners divide by 1.
        int share = static_cast<int>(std::clamp<std::int64_t>(
            ahead * 1024 / std::max<std::int64_t>(1, distance2(way, {0, 0})), 0, 1024));
        int length = root(distance2(way, {0, 0})), distance = root(distance2(at, way * share / 1024));
        if (distance < best.distance) best = {distance, passed + length * share / 1024};
        passed += length;
    }
    return best;
}

}
