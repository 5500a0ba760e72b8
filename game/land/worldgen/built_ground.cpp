#include "game/land/worldgen/built_ground.hpp"

namespace qf::worldgen {

const KeepSite keep_site{"core.entrance.duduzivor_keep",
                         8,
                         32,
                         4,
                         32,
                         32,
                         32,
                         32,
                         102,
                         {-14, 24, 22, 17},
                         {11, 11, 42, 47},
                         {11, 66, 42, 51}};

// Walls three tiles thick around a court. The one in the south has a wide gap, because the temple follows
// there.
Tile keep_tile(Vec2i local) {
    auto [x, y] = std::pair(local.x, local.y);
    if (x < 8)
        // The court in front of the gate, on its cliff.
        return y >= 24 && y <= 40 ? Tile::keep_floor : Tile::rock;
    if (x > 55 || y < 8) return Tile::rock;
    if (x <= 10 && y >= 29 && y <= 35) return x == 8 ? Tile::gate : Tile::keep_floor;
    if (x <= 10 || x >= 53 || y <= 10) return Tile::keep_wall;
    if (y >= 58 && y <= 60 && (x < 27 || x > 37)) return Tile::keep_wall;
    return Tile::keep_floor;
}

Tile temple_tile(Vec2i local) {
    if (local.x < 8 || local.x > 55 || local.y > 55) return Tile::rock;
    return local.x <= 10 || local.x >= 53 || local.y >= 53 ? Tile::temple_wall : Tile::temple_floor;
}

// Rock on both sides, with the trail between.
Tile pass_tile(Vec2i local, int bend, Tile natural) {
    if (local.y > 20) return natural;
    int column = pass_trail.back().x;
    for (std::size_t i = 1; i < pass_trail.size(); ++i) {
        TrailStep from = pass_trail[i - 1], to = pass_trail[i];
        if (local.y <= from.y && local.y >= to.y)
            column = to.x + (from.x - to.x) * (local.y - to.y) / (from.y - to.y);
    }
    int off = std::abs(local.x - column);
    if (off < pass_half_width) return Tile::road;
    if (off == pass_half_width) return Tile::grass;
    return local.y > 2 && local.y < 20 && off <= 17 + bend / 160 ? Tile::rock : natural;
}

}
