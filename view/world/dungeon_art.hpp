#pragma once

#include "game/content/lair_rooms.hpp"
#include "game/world/world.hpp"
#include "view/atmosphere/lamp.hpp"
#include "view/world/camera.hpp"
#include "view/world/standing.hpp"

#include <vector>

namespace qf {

// Draws a lair from its painted parts. These contain no light: that comes from the lair's lamps, and from
// whatever flies through it. Its gates open one by one, and its water moves.
class DungeonArt {
public:
    explicit DungeonArt(const World& world);  // a world below the ground

    const std::vector<Lamp>& lamps() const { return lamps_; }
    void draw(Canvas& canvas, const Camera& camera, const StandingProgram& program) const;
    Program& water() { return water_program_; }

private:
    struct Part {
        Rect area;
        Picture picture, water;
    };
    bool is_shut(int stage) const;
    void draw_earth(Canvas& canvas, const Rect& seen) const;
    void draw_doors(Canvas& canvas) const;

    const World& world_;
    const DungeonLayout& layout_;
    const std::vector<Lamp> lamps_;
    std::vector<Part> parts_;
    Picture earth_;
    Program water_program_{"lair_water"};
};

}
