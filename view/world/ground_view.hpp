#pragma once

#include "engine/canvas/canvas.hpp"
#include "engine/canvas/program.hpp"
#include "view/world/camera.hpp"
#include "view/world/land_map.hpp"

namespace qf {

// Draws all open ground, floors and the tops of walls: one square over the whole view, from which ground.frag
// finds every pixel's tile.
class GroundView {
public:
    explicit GroundView(const LandMap& land);
    void draw(Canvas& canvas, const Camera& camera, std::array<Color, 4> water_waves);
    Program& program() { return program_; }

private:
    const LandMap& land_;
    Program program_{"ground"};
};

}
