#include "game/stage/world_queries.hpp"

#include <algorithm>
#include <cmath>

namespace qf {

bool WorldQueries::path_walkable(Vec2 from, Vec2 to, float every) const {
    const int looks = std::max(static_cast<int>(std::ceil(glm::distance(from, to) / every)), 1);
    for (int i = 1; i <= looks; ++i)
        if (!is_walkable(lerp(from, to, static_cast<float>(i) / static_cast<float>(looks)))) return false;
    return true;
}

Vec2 WorldQueries::slide_walkable(Vec2 origin, Vec2 target, bool) const {
    for (Vec2 reached : {target, Vec2(target.x, origin.y), Vec2(origin.x, target.y)})
        if (is_walkable(reached)) return reached;
    return origin;
}

int WorldQueries::substep_count(float length) {
    constexpr float longest = 4;  // the walls of old ruins are the thinnest
    return std::max(static_cast<int>(std::ceil(length / longest)), 1);
}

}
