#pragma once

#include "engine/canvas/mesh.hpp"
#include "game/world/dungeon_world.hpp"
#include "view/atmosphere/lamp.hpp"
#include "view/world/camera.hpp"
#include "view/world/standing.hpp"

#include <vector>

namespace qf {

// A lair as it was painted, part by part, without any light in it: that comes from its lamps, and from
// whatever flies through it. Its gates fall when it grows quiet, and its water moves.
class DungeonArt {
public:
    explicit DungeonArt(DungeonWorld& world);

    void look_at(const Canvas& canvas);  // first in each frame: builds it anew when a door has opened
    std::span<const Lamp> lamps() const { return lamps_; }
    void draw(Canvas& canvas, const Camera& camera, const StandingProgram& program) const;
    Program& water() { return water_program_; }

private:
    bool is_shut(int stage) const;

    const DungeonWorld& world_;
    std::vector<Lamp> lamps_;
    Mesh built_, water_;
    Program water_program_{"lair_water"};
    Connection door_opened_;
};

}
