#pragma once

#include "engine/canvas/canvas.hpp"
#include "engine/canvas/mesh.hpp"
#include "engine/canvas/program.hpp"
#include "game/world/world.hpp"

namespace qf {

// The way over the mountains: a worn ribbon with steps where it climbs.
class TrailStrip {
public:
    explicit TrailStrip(const World& world) : world_(world) {}

    void draw(Canvas& canvas);
    Program& program() { return program_; }

private:
    const World& world_;
    Program program_{"palecrown_trail"};
    Mesh mesh_;
};

}
