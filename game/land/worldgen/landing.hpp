#pragma once

#include "game/land/worldgen/arithmetic.hpp"

namespace qf::worldgen {

// The ground around the start, which players see first. Twelve seeds in a row have twelve different scenes,
// each turned in its own direction. All have water nearby, for the ferry's statue, and are open in the
// south-east, where the road and the first herbs are.
class Landing {
public:
    Landing() = default;
    Landing(std::uint32_t seed, std::uint32_t chance);

    static constexpr int reach = 34;  // tiles from the start

    int depth(Vec2i tile, int bend) const;  // of its water, in sixteenths of a tile; below 0 on land
    Tile ground(Vec2i tile, int bend, int sway, Tile natural) const;  // returns the tile for dry land

    Vec2i road_head() const { return view_.goes_south ? Vec2i{1, 3} : Vec2i{3, 1}; }
    TileRect first_herbs() const { return view_.goes_south ? TileRect{5, 0, 8, 10} : TileRect{4, 4, 8, 8}; }

    struct View {
        std::uint32_t chance = 0;
        std::size_t ahead = 8;   // the compass direction of the scene's main feature
        bool goes_south = true;  // the road; otherwise it leads east
        bool roomy = false;      // a large lake, a pass through the ridge
    };

private:
    std::size_t scene_ = 0;
    View view_;
};

}
