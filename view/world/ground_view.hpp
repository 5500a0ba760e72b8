#pragma once

#include "engine/canvas/canvas.hpp"
#include "engine/canvas/program.hpp"
#include "view/world/camera.hpp"
#include "view/world/crater_art.hpp"
#include "view/world/land_map.hpp"
#include "view/world/palecrown_relief.hpp"

namespace qf {

// Draws all open ground, floors and the tops of walls. Their look is expensive to compute, so it is painted
// once, in cells that are cached while they are near the view; a frame only adds light and moves the water.
class GroundView {
public:
    GroundView(LandMap& land, PalecrownRelief& mountains);
    void draw(Canvas& canvas, const Camera& camera, std::array<Color, 4> water_waves);
    std::array<Program*, 3> programs() { return {&dry_, &lake_, &lava_}; }

private:
    static constexpr int cell_size = 64;  // world pixels
    static Rect area_of(Vec2i cell) { return {Vec2(cell * cell_size), Vec2(cell_size)}; }

    struct Cell {
        Vec2i cell;
        LandMap::Waters waters;
    };
    void make_room(Vec2i cells);
    void forget(const Rect& area);
    void follow_mountains();
    void lay_missing(Canvas& canvas, Vec2i low, Vec2i high);
    std::optional<Cell>& held_at(Vec2i cell);
    Vec2i slot_of(Vec2i cell) const;

    LandMap& land_;
    PalecrownRelief& mountains_;
    Program ground_{"ground_cell"}, shore_{"shore_cell"};  // paint the cached cells
    CraterArt craters_{land_};
    Program dry_{"ground"}, lake_{"lake"}, lava_{"lava"};  // draw them
    std::optional<RenderTarget> laid_, shores_;            // cells have fixed places that wrap around
    std::vector<std::optional<Cell>> held_;                // which cell is in each place
    Vec2i slots_{0, 0};
};

}
