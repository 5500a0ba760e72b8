#pragma once

#include "game/land/chunk.hpp"

// Lets every grove have a character of its own. The land says where something grows; slow hills say which
// species, colour and age rule there, where a wood opens and where it closes.
namespace qf {

// Ground on which things grow.
constexpr bool is_soft(Tile tile) { return tile == Tile::grass || tile == Tile::forest; }

// Each is about -1000 to 1000, and mostly within 400.
struct Grove {
    int species;  // which of a country's trees
    int bloom;    // where they, and the flowers between them, blossom
    int open;     // high in clearings, low where a wood is dense
    int damp;     // high where trees grow old, grass high and mushrooms at all
};
Grove grove_at(std::uint32_t seed, Vec2 place);

// What a grove makes of something that the land lets grow there.
struct Growth {
    std::optional<Prop> prop;
    std::vector<LowGrowth> instead;
};
Growth grow(const Prop& rolled, const Chunk& chunk);

// Here and there one old tree stands in the open, where the land has a tuft of grass.
std::optional<Prop> lone_tree(Vec2 tuft, const Chunk& chunk);

}
