#include "game/world/merchants_road.hpp"

#include "game/land/worldgen/built_ground.hpp"

namespace qf::merchants_road {

const std::vector<Vec2>& route() {
    static const std::vector<Vec2> route = [] {
        constexpr int camp = 7, end = 41;  // columns of its chunk
        std::vector<Vec2> points;
        for (int column = camp; column <= end; ++column)
            points.push_back(tile_center({chunk_side + column, worldgen::march_road(column)}));
        return points;
    }();
    return route;
}

std::optional<Vec2> camp(const World& world) {
    constexpr Vec2 beside{-6, -46};
    const Vec2 wagon = route().front();
    const bool on_road = world.biome_at(wagon) == Biome::vesper_marches && world.tile_at(wagon) == Tile::road;
    return on_road ? std::optional(wagon + beside) : std::nullopt;
}

bool is_near(Vec2 at) {
    constexpr float beside = 190;
    return std::ranges::any_of(route(), [at](Vec2 point) { return glm::distance(point, at) < beside; });
}

}
