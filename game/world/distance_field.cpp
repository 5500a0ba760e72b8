#include "game/world/distance_field.hpp"

#include <cmath>

namespace qf {

namespace {

constexpr int reach = 3;         // chunks around the hunter's
constexpr float farthest = 500;  // pixels

std::size_t nth(int width, int x, int y) { return static_cast<std::size_t>(y * width + x); }

// Everything that is loaded, or only the area around the hunter.
TileRect area_around(const World& world, std::optional<Vec2> focus) {
    TileRect chunks = world.loaded_bounds();
    if (focus) {
        Vec2i here = chunk_of(*focus);
        chunks = TileRect{here.x, here.y, 1, 1}.grown(reach);
    }
    return {chunks.x * chunk_side, chunks.y * chunk_side, chunks.width * chunk_side,
            chunks.height * chunk_side};
}

}

std::vector<std::uint8_t> water_depth(const std::vector<bool>& water, int width, int height) {
    std::vector<std::uint8_t> depth(water.size());
    for (std::size_t i = 0; i < water.size(); ++i) depth[i] = water[i] ? water_shelf_units : 0;
    auto pass = [&](int x, int y, int back) {  // `back` is the direction of the neighbours that are done
        std::size_t here = nth(width, x, y);
        if (!water[here]) return;
        int row = back * width, at = static_cast<int>(here);
        auto near = [&](int offset) {
            return static_cast<int>(depth[static_cast<std::size_t>(at + offset)]);
        };
        int straight = std::min(near(back), near(row)) + 3,
            slanted = std::min(near(row - 1), near(row + 1)) + 4;
        depth[here] = static_cast<std::uint8_t>(std::min({static_cast<int>(depth[here]), straight, slanted}));
    };
    for (int y = 1; y < height - 1; ++y)
        for (int x = 1; x < width - 1; ++x) pass(x, y, -1);
    for (int y = height - 2; y > 0; --y)
        for (int x = width - 2; x > 0; --x) pass(x, y, 1);
    return depth;
}

DistanceFieldBaker::DistanceFieldBaker(Jobs& jobs, World& world) : jobs_(jobs), world_(world) {
    auto again = [this](Vec2i) { stale_ = true; };
    changes_ = {world.chunk_loaded.connect(again), world.chunk_unloaded.connect(again),
                world.chunk_map_changed.connect(again),
                world.ground_changed.connect([this](const Rect&) { stale_ = true; }),
                world.house_changed.connect([this](const HousePlan&) { stale_ = true; })};
}

DistanceFieldBaker::Bake DistanceFieldBaker::copy_of_ground(std::optional<Vec2> focus) const {
    Bake bake;
    bake.area = area_around(world_, focus);
    auto tiles = static_cast<std::size_t>(bake.area.width * bake.area.height);
    bake.ground.assign(tiles, Tile::grass);  // unloaded ground is no obstacle
    bake.water.assign(tiles, false);
    for (const auto& chunk : world_.chunks()) {
        Vec2i corner = first_tile(chunk->key) - Vec2i{bake.area.x, bake.area.y};
        if (corner.x < 0 || corner.y < 0 || corner.x >= bake.area.width || corner.y >= bake.area.height)
            continue;
        for (int y = 0; y < chunk_side; ++y) {
            auto row = chunk->ground.begin() + y * chunk_side;
            std::copy(row, row + chunk_side,
                      bake.ground.begin() +
                          static_cast<std::ptrdiff_t>(nth(bake.area.width, corner.x, corner.y + y)));
            for (int x = 0; x < chunk_side; ++x)
                bake.water[nth(bake.area.width, corner.x + x, corner.y + y)] =
                    chunk->tiles[nth(chunk_side, x, y)] == Tile::water;
        }
        for (const HousePlan& house : chunk->houses)
            if (!world_.is_ruined(house)) bake.shelters.push_back(house.bounds);
    }
    return bake;
}

bool DistanceFieldBaker::Bake::work() {
    made.area = area;
    measure_rock();
    made.shelf = water_depth(water, area.width, area.height);
    for (std::uint8_t& depth : made.shelf)
        depth = static_cast<std::uint8_t>(std::lround(depth * 255.0f / water_shelf_units));
    return true;
}

// Two passes over the tiles, each taking over distances from neighbours that are done.
void DistanceFieldBaker::Bake::measure_rock() {
    constexpr float far_away = 1e9f, diagonal = 1.4f;
    std::vector<float> distance(ground.size());
    made.obstacles.resize(ground.size());
    for (std::size_t i = 0; i < ground.size(); ++i) {
        made.obstacles[i] = ground[i] == Tile::rock        ? DistanceField::rock
                            : ground[i] >= Tile::keep_wall ? DistanceField::wall
                                                           : DistanceField::open;
        distance[i] = made.obstacles[i] == DistanceField::open ? far_away : 0;
    }
    for (const Rect& shelter : shelters) {
        Vec2i from = Vec2i(glm::ceil(shelter.pos / static_cast<float>(tile_size)));
        Vec2i to = glm::max(tile_of(shelter.end()), from + 1);
        for (int y = std::max(from.y, area.y); y < std::min(to.y, area.bottom()); ++y)
            for (int x = std::max(from.x, area.x); x < std::min(to.x, area.right()); ++x)
                distance[nth(area.width, x - area.x, y - area.y)] = 0;
    }
    auto pass = [&](int x, int y, int back) {
        float& here = distance[nth(area.width, x, y)];
        auto from = [&](int dx, int dy, float step) {
            int beside = x + dx, row = y + dy;
            if (beside >= 0 && row >= 0 && beside < area.width && row < area.height)
                here = std::min(here, distance[nth(area.width, beside, row)] + step);
        };
        from(back, 0, 1);
        from(0, back, 1);
        from(-1, back, diagonal);
        from(1, back, diagonal);
    };
    for (int y = 0; y < area.height; ++y)
        for (int x = 0; x < area.width; ++x) pass(x, y, -1);
    for (int y = area.height - 1; y >= 0; --y)
        for (int x = area.width - 1; x >= 0; --x) pass(x, y, 1);

    made.to_rock.resize(distance.size());
    std::transform(distance.begin(), distance.end(), made.to_rock.begin(), [](float tiles) {
        return static_cast<std::uint8_t>(std::lround(std::min(tiles * tile_size / farthest, 1.0f) * 255));
    });
}

bool DistanceFieldBaker::step(std::optional<Vec2> focus) {
    bool come = baking_.done();
    if (come) {
        field_ = std::move(baking_.result().made);
        baking_ = {};
    }
    if (stale_ && !baking_ && !world_.chunks().empty()) {
        stale_ = false;
        baking_ = jobs_.start(copy_of_ground(focus));
    }
    return come;
}

}
