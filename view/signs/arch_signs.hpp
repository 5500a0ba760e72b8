#pragma once

#include "engine/canvas/canvas.hpp"
#include "game/world/world.hpp"
#include "view/atmosphere/lighting.hpp"

namespace qf {

// Signs at the entrances of lairs: light and motes that come out of the open ones, and the name below each.
class ArchSigns {
public:
    explicit ArchSigns(const World& world) : world_(world) {}

    void step(float seconds) { clock_s_ += seconds; }
    void queue_lights(Lighting& lighting, const Rect& seen) const;
    void draw(Canvas& canvas, const Rect& seen, bool open, const Rect& banner_area) const;

private:
    void draw_motes(Canvas& canvas, Vec2 arch) const;

    const World& world_;
    float clock_s_ = 0;
};

}
