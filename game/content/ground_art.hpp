#pragma once

#include "game/content/tiles.hpp"

// How the painted ground is cut into cells: the painter lays them out like this, and the world finds them
// again.
namespace qf::ground_art {

constexpr int tile = tile_size;  // pixels of a cell, each way
constexpr int phase_edge = 8;    // a surface repeats after so many tiles
constexpr int phase_count = phase_edge * phase_edge;
constexpr int surface_size = tile * phase_edge;

// Surfaces: the cell of a material's phase stands in column material * 4, one row for each phase.
constexpr int variants = 4;
constexpr Vec2i surfaces_size{5 * variants * tile, phase_count* tile};

constexpr int phase(int x, int y) { return (x & 7) + (y & 7) * phase_edge; }

// Transitions: where two materials meet, the first of the pair lies over the second.
struct Pair {
    Tile over, under;
};
constexpr std::array<Pair, 6> transition_pairs{{{Tile::forest, Tile::grass},
                                                {Tile::rock, Tile::grass},
                                                {Tile::rock, Tile::forest},
                                                {Tile::road, Tile::grass},
                                                {Tile::road, Tile::forest},
                                                {Tile::road, Tile::rock}}};
// 1, 2, 4, 8: the upper left, upper right, lower left, lower right tile lies over.
constexpr int corner_masks = 16;
constexpr Vec2i transitions_size{static_cast<int>(transition_pairs.size()) * corner_masks * tile,
                                 phase_count* tile};

constexpr unsigned bit_of(Tile material) { return 1u << static_cast<unsigned>(material); }

// Which pair a set of materials is, given as the sum of their bits; -1 for any that is none.
constexpr int transition_pair_by_bits(unsigned bits) {
    for (std::size_t pair = 0; pair < transition_pairs.size(); ++pair)
        if (bits == (bit_of(transition_pairs[pair].over) | bit_of(transition_pairs[pair].under)))
            return static_cast<int>(pair);
    return -1;
}

// Masonry: four cells of keep wall, then four of temple wall, side by side.
constexpr int masonry_cells = 2 * variants;

}
