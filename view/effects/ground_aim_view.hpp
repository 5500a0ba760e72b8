#pragma once

#include "engine/canvas/canvas.hpp"
#include "game/hunter/player_input.hpp"

namespace qf {

// Shows where the chosen skill will land: its area, the ring of its reach, and its middle.
class GroundAimView {
public:
    void draw(Canvas& canvas, const CastPreview& preview, bool ready);

private:
    void draw_ground(const CastPreview& preview);
    void draw_arc();
    void draw_flight();
    void draw_dash(const CastPreview& preview);

    void disk(Vec2 middle, float radius, bool footprint = true);
    void sector(Vec2 way, float half_angle, bool footprint = true);
    void capsule(Vec2 from, Vec2 to, float half_width);
    void outline(std::span<const Vec2> points, bool footprint);
    void guide(Vec2 from, Vec2 to);
    void middle_mark(Vec2 at, Color colour, bool ready, Vec2 outward);

    // What is being drawn just now.
    Canvas* canvas_ = nullptr;
    CastGeometry shape_;
    Vec2 origin_{0, 0}, request_{0, 0}, way_{1, 0};
    float strength_ = 1;
};

}
