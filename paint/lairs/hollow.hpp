#pragma once

#include "game/content/dungeon_layout.hpp"

#include <vector>

namespace qf::paint {

// A stretch of a lair's ground, pixel by pixel: the floor, the walls above it that face the viewer, and the
// rock around both. Places are relative to the stretch's upper left corner.
class Hollow {
public:
    // `rough`: how far its edges stray from the tiles, in pixels.
    Hollow(const DungeonLayout& layout, const Rect& area, float wall, float rough);

    bool is_floor(int x, int y) const { return at(x, y).is_floor; }
    // Pixels: how far up a wall a place is (0: there is no wall), how far from the edge between floor and
    // rock, and how far a floor is from the wall behind it.
    float up(int x, int y) const { return at(x, y).up; }
    float from_edge(int x, int y) const { return at(x, y).from_edge; }
    float from_wall(int x, int y) const { return at(x, y).from_wall; }

private:
    struct Spot {
        bool is_floor = false;
        float up = 0, from_edge = 1e3f, from_wall = 1e3f;
    };
    const Spot& at(int x, int y) const { return const_cast<Hollow*>(this)->at(x, y); }
    Spot& at(int x, int y);
    void raise_walls(int wall);
    void measure_edges();

    // This many pixels beyond the stretch are known, too; below it, as many as a wall needs.
    static constexpr int beside = 8;
    int width_, height_;
    std::vector<Spot> spots_;
};

}
