#pragma once

#include "game/content/tiles.hpp"

// How the painted ground is divided into cells, for the painter and for the world that looks them up.
namespace qf::ground_art {

constexpr int tile = tile_size;  // width and height of a cell in pixels
constexpr int phase_edge = 8;    // surfaces repeat after this many tiles
constexpr int phase_count = phase_edge * phase_edge;
constexpr int surface_size = tile * phase_edge;

// Surfaces: each material has four columns, from material * 4 on, and a row for each phase.
constexpr int variants = 4;
constexpr Vec2i surfaces_size{5 * variants * tile, phase_count* tile};

constexpr int phase(int x, int y) { return (x & 7) + (y & 7) * phase_edge; }

// Transitions: where two materials meet, the first of the pair covers the second.
struct Pair {
    Tile over, under;
};
constexpr std::array<Pair, 6> transition_pairs{{{Tile::forest, Tile::grass},
                                                {Tile::rock, Tile::grass},
                                                {Tile::rock, Tile::forest},
                                                {Tile::road, Tile::grass},
                                                {Tile::road, Tile::forest},
                                                {Tile::road, Tile::rock}}};
// Bits 1, 2, 4, 8: the upper left, upper right, lower left, lower right tile has the covering material.
constexpr int corner_masks = 16;
constexpr Vec2i transitions_size{static_cast<int>(transition_pairs.size()) * corner_masks * tile,
                                 phase_count* tile};

constexpr unsigned bit_of(Tile material) { return 1u << static_cast<unsigned>(material); }

// Returns the pair that a set of materials forms, given as the sum of their bits, or -1.
constexpr int transition_pair_by_bits(unsigned bits) {
    for (std::size_t pair = 0; pair < transition_pairs.size(); ++pair)
        if (bits == (bit_of(transition_pairs[pair].over) | bit_of(transition_pairs[pair].under)))
            return static_cast<int>(pair);
    return -1;
}

// Masonry: four cells of keep wall, then four of temple wall, side by side.
constexpr int masonry_cells = 2 * variants;

}
