#pragma once

#include "engine/canvas/canvas.hpp"
#include "game/world/crater_basins.hpp"
#include "view/world/land_map.hpp"

namespace qf {

// Paints craters and rifts into the ground. The result is cached with the ground, so they cost nothing in
// each frame.
class CraterArt {
public:
    explicit CraterArt(const LandMap& land) { land.bind_to(program_), land.bind_to(rift_); }

    // A square of the world's ground, and its place in the picture that caches it.
    struct Piece {
        Rect ground;
        Vec2 kept_at{0, 0};
    };
    void paint(Canvas& into, std::span<const CraterDisk> craters, std::span<const Piece> pieces);
    void paint(Canvas& into, std::span<const SpellRift> rifts, std::span<const Piece> pieces);

private:
    Program program_{"crater_cell"}, rift_{"rift_cell"};
};

// Gives a program of crater.glsl the disks of a basin, relative to `corner`.
void set_basin_parameters(Program& program, const CraterBasin& basin, Vec2 corner);

}
