#pragma once

#include "game/land/chunk.hpp"

// Gives every grove its own character. The land decides where something grows; slowly changing noise decides
// which species, colours and ages dominate there, and where a wood is open or dense.
namespace qf {

// Ground on which things grow.
constexpr bool is_soft(Tile tile) { return tile == Tile::grass || tile == Tile::forest; }

// Each value is about -1000 to 1000, and mostly within 400.
struct Grove {
    int species;  // which of a country's trees
    int bloom;    // where trees, and the flowers between them, blossom
    int open;     // high in clearings, low where a wood is dense
    int damp;     // high where trees get old, grass gets high and mushrooms grow
};
Grove grove_at(std::uint32_t seed, Vec2 place);

// What grows at a place, given the character of its grove.
struct Growth {
    std::optional<Prop> prop;
    std::vector<LowGrowth> instead;
};
Growth grow(const Prop& rolled, const Chunk& chunk);

// Here and there, one old tree stands in the open, in place of a tuft of grass.
std::optional<Prop> lone_tree(Vec2 tuft, const Chunk& chunk);

}
