#pragma once

#include "game/content/ground_art.hpp"

#include <optional>

// Chooses the painted cell of a tile, and of a corner where four tiles meet.
namespace qf {

int pick_variant(Vec2i tile);  // 0 to 3: neighbours mostly agree, so that walls age in stretches

// There is grass below water; everything else is its own ground.
constexpr Tile ground_type(Tile tile) { return tile == Tile::water ? Tile::grass : tile; }

// The four tiles around a corner.
struct Corner4 {
    Tile upper_left, upper_right, lower_left, lower_right;
};

// The column of the transitions atlas for a corner where exactly two kinds of open ground meet.
std::optional<int> transition_column(const Corner4& corner);

}
