#include "game/land/worldgen/landing.hpp"

#include "game/land/groves.hpp"

namespace qf::worldgen {

namespace {

constexpr int tiles(int count) { return count * 16; }  // distances are in sixteenths of a tile
int length(Vec2i way) { return root(square(way.x) + square(way.y)); }

// A tile as seen from the start.
struct Spot {
    Vec2i tile;
    Vec2i plan;  // the same tile in the plan of the scene, where the road always leads south
    Vec2i at;    // the distance ahead, and to the side
    int far;
    int wave;  // makes edges uneven
    std::uint32_t chance;
    bool roomy;

    // The clearing in the south-west must stay open, so scenes get narrower towards it.
    int narrowing() const { return tiles(std::max(0, tile.y - 9)); }
    std::uint32_t luck() const { return hash(chance, tile) % 100; }
};

// --- waters ---

int pool(Vec2i at, Vec2i middle, int radius) { return radius - length(at - middle); }

// An ellipse: `half_length` from its centre to its ends, and `half` to its long shores.
int long_water(Vec2i at, Vec2i middle, int half, int half_length) {
    const Vec2i off = at - middle;
    return half - length({off.x, off.y * half / half_length});
}

int pond(const Spot& spot) { return pool(spot.at, {tiles(5), tiles(6)}, tiles(3)) + spot.wave / 2; }

int lake(const Spot& spot) {
    const int radius = tiles(spot.roomy ? 14 : 10);
    const int water = pool(spot.at, {radius + tiles(5), 0}, radius) + spot.wave;
    const int island = pool(spot.at, {tiles(12), tiles(2)}, tiles(7) / 2) + spot.wave / 4;
    return std::min(water - spot.narrowing(), -island);
}

int coast(const Spot& spot) {
    return long_water(spot.at, {tiles(15), 0}, tiles(10), tiles(32)) + spot.wave - spot.narrowing();
}

int headland(const Spot& spot) {
    const Vec2i here = spot.tile * 16;
    return std::max(long_water(here, {-tiles(14), -tiles(2)}, tiles(8), tiles(20)),
                    long_water({here.y, here.x}, {-tiles(13), -tiles(2)}, tiles(7), tiles(24))) +
           spot.wave - spot.narrowing();
}

int river_bend(const Spot& spot) {
    const Vec2i around = spot.at + Vec2i{tiles(6), 0};
    const int behind = std::max(0, std::abs(around.y) - around.x) / 3;  // it runs dry at the sides and behind
    return tiles(5) / 2 - std::abs(length(around) - tiles(14)) - behind + spot.wave / 2;
}

// A stream that crosses the road.
int stream(const Spot& spot) {
    const Vec2i at = spot.plan * 16;
    return long_water({at.y, at.x}, {tiles(17) / 2, 0}, tiles(5) / 2, tiles(32)) + spot.wave / 3;
}

int tarns(const Spot& spot) {
    return std::max({pool(spot.at, {tiles(9), tiles(1)}, tiles(4)),
                     pool(spot.at, {tiles(4), tiles(14)}, tiles(3)),
                     pool(spot.at, {tiles(15), -tiles(9)}, tiles(4))}) +
           spot.wave / 2;
}

// Built by people, so its shore is a circle.
constexpr Vec2i basin_at{-7, -4};
int basin(const Spot& spot) { return tiles(5) / 2 - length((spot.plan - basin_at) * 16); }

// --- dry land ---

Tile as_it_is(const Spot&, Tile natural) { return natural; }

Tile ridge(const Spot& spot, Tile natural) {
    const int face = spot.at.x - tiles(8) + spot.wave, end = tiles(28) - std::abs(spot.at.y) + spot.wave;
    const bool pass = spot.roomy && std::abs(spot.at.y + tiles(3)) < tiles(4) - spot.wave;
    const bool stone = face > 0 && face < tiles(13) - spot.narrowing() && end > 0 && !pass;
    return stone ? Tile::rock : natural;
}

Tile gorge(const Spot& spot, Tile natural) {
    const int wall = std::abs(spot.at.y) - tiles(8) + spot.wave;
    const bool between = std::abs(spot.at.x) < tiles(20) + spot.wave;
    return wall > 0 && wall < tiles(9) - spot.narrowing() && between ? Tile::rock : natural;
}

Tile wood(const Spot& spot, Tile natural) {
    if (!is_soft(natural)) return natural;
    return spot.far > tiles(5) + spot.wave && spot.far < tiles(26) + spot.wave * 2 ? Tile::forest
                                                                                   : Tile::grass;
}

Tile moor(const Spot& spot, Tile natural) {
    if (!is_soft(natural) || spot.far > tiles(26)) return natural;
    const Cell stone = cell_at(spot.chance, spot.tile, 8);
    return stone.id % 2 == 0 && stone.near() < tiles(2) && spot.far > tiles(6) ? Tile::rock : Tile::grass;
}

// The floor of a great house. Most of its walls are still there.
Tile fallen_hall(const Spot& spot, Tile natural) {
    constexpr TileRect floor{-17, -9, 20, 12};
    if (!floor.contains(spot.plan)) return natural;
    const bool wall = !floor.grown(-1).contains(spot.plan),
               pillar = floor_mod(spot.plan.x, 5) == 3 && floor_mod(spot.plan.y, 4) == 2;
    if (wall || pillar) return spot.luck() < 62 ? Tile::keep_wall : Tile::keep_floor;
    return spot.luck() < 84 ? Tile::keep_floor : Tile::grass;
}

// Stones that were set up around a pool.
Tile stone_ring(const Spot& spot, Tile natural) {
    const Vec2i off = (spot.plan - basin_at) * 16;
    const int far = length(off);
    if (far > tiles(14)) return natural;
    for (const Vec2i& stone : compass)
        if (length(off - stone * tiles(11) / 1024) < tiles(2) - 4 && hash(spot.chance, stone) % 3 != 0)
            return Tile::rock;
    const bool paved = far > tiles(4) && far < tiles(6) && spot.luck() < 78;
    return paved ? Tile::temple_floor : Tile::grass;
}

// A wall that was abandoned long ago. The road still passes through its gate.
Tile old_gate(const Spot& spot, Tile natural) {
    constexpr int road_column = 1, wall_row = 7, half_length = 26;
    const int row = spot.plan.y - wall_row, aside = std::abs(spot.plan.x - road_column);
    if (row < -1 || row > 1 || aside > half_length) return natural;
    if (aside < 3) return aside < 2 ? Tile::road : Tile::keep_floor;
    if (aside < 6) return Tile::keep_wall;  // a tower
    const Cell length = cell_at(spot.chance, {spot.plan.x, 0}, 9);
    const bool stands = length.id % 4 != 0 && length.edge() > 8;
    return row == 0 && stands ? Tile::keep_wall : natural;
}

struct Ways {  // the directions in which a scene may be: the first on the compass, and how many
    std::uint32_t first = 8, count = 5;
};
constexpr Ways west_to_north, to_north_west{10, 1}, to_north{10, 3}, to_west{8, 3};

struct Scene {
    int (*depth)(const Spot& spot);
    Tile (*ground)(const Spot& spot, Tile natural);
    Ways ahead;
    bool on_road = false;  // the scene is on the road, which then leads south, in view of the start
};
constexpr std::array<Scene, 12> scenes{{{lake, as_it_is, to_west},
                                        {basin, fallen_hall, west_to_north},
                                        {pond, ridge, west_to_north},
                                        {headland, as_it_is, to_north_west},
                                        {pond, old_gate, to_north, true},
                                        {tarns, moor, west_to_north},
                                        {river_bend, as_it_is, west_to_north},
                                        {basin, stone_ring, west_to_north},
                                        {pond, gorge, to_north_west},
                                        {coast, as_it_is, to_north},
                                        {stream, as_it_is, to_north, true},
                                        {pond, wood, west_to_north}}};

// Places a tile relative to the scene, as seen from the start.
Spot spot_at(Vec2i tile, const Landing::View& view, int wave) {
    const Vec2i ahead = compass[view.ahead];
    return {.tile = tile,
            .plan = view.goes_south ? tile : Vec2i{tile.y, tile.x},
            .at = Vec2i{tile.x * ahead.x + tile.y * ahead.y, tile.y * ahead.x - tile.x * ahead.y} / 64,
            .far = length(tile * 16),
            .wave = wave,
            .chance = view.chance,
            .roomy = view.roomy};
}

}

Landing::Landing(std::uint32_t seed, std::uint32_t chance)
    : scene_(seed % scenes.size()), view_{.chance = chance} {
    const Scene& scene = scenes[scene_];
    view_.ahead = scene.ahead.first + (chance >> 8) % scene.ahead.count;
    view_.goes_south = scene.on_road || chance >> 16 & 1;
    view_.roomy = chance >> 17 & 1;
}

int Landing::depth(Vec2i tile, int bend) const {
    return scenes[scene_].depth(spot_at(tile, view_, bend / 14));
}

Tile Landing::ground(Vec2i tile, int bend, int sway, Tile natural) const {
    const Spot spot = spot_at(tile, view_, (bend + sway) / 12);
    const bool changes = spot.far >= tiles(4) && spot.far <= tiles(reach);
    return changes ? scenes[scene_].ground(spot, natural) : natural;
}

}
