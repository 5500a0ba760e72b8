#include "game/stage/world_queries.hpp"

namespace qf {

Vec2 WorldQueries::slide_walkable(Vec2 origin, Vec2 target, bool) const {
    for (Vec2 reached : {target, Vec2(target.x, origin.y), Vec2(origin.x, target.y)})
        if (is_walkable(reached)) return reached;
    return origin;
}

}
