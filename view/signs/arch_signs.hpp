#pragma once

#include "engine/canvas/canvas.hpp"
#include "game/world/proto_world.hpp"

namespace qf {

// Over the ways down into lairs: motes that rise out of those that are open, and below each its name.
class ArchSigns {
public:
    explicit ArchSigns(const ProtoWorld& world) : world_(world) {}

    void step(float seconds) { clock_s_ += seconds; }
    void draw(Canvas& canvas, const Rect& seen, bool open) const;

private:
    void draw_motes(Canvas& canvas, Vec2 arch) const;

    const ProtoWorld& world_;
    float clock_s_ = 0;
};

}
