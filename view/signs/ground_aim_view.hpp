#pragma once

#include "engine/canvas/canvas.hpp"
#include "engine/canvas/program.hpp"
#include "game/hunter/player_input.hpp"

namespace qf {

// A skill that is being aimed.
struct AimMark {
    CastPreview preview;
    bool ready = true;
    std::string sigil;  // by spell_sigil::resolve
    std::string key;    // shown only where two skills are aimed at once
};

// Shows where the chosen skill will land: its area, the ring of its reach, and its middle.
class GroundAimView {
public:
    // The other mark is that of a second ground skill of the same hunter. Nothing lands outside the bounds.
    void draw(Canvas& canvas, const AimMark& mark, const AimMark* other = nullptr, const Rect& bounds = {});

private:
    // What aim.frag can draw.
    struct Area {
        enum Kind { disk, sector, lane, ring, guide } kind = disk;
        Vec2 at{0, 0};  // its middle, apex or beginning
        float radius = 0, heading = 0;
        float extent = 0;  // half its arc, or its length
    };
    struct Landing {
        Vec2 at{0, 0}, beyond{0, 0};  // from there to the requested place, if that is out of reach
        float mark_radius = 0;        // 0: too small for the skill's own mark
        Color colour;
    };

    void take(const AimMark& mark, float strength);
    void draw_range();
    void draw_impacts() const;
    void draw_nova() const;
    void draw_arc() const;
    void draw_chain() const;
    void draw_flight() const;
    void draw_dash() const;
    void draw_sequence() const;

    Landing landing() const;
    void draw_landing(const Landing& landing) const;
    void draw_stem(const Landing& landing) const;
    void draw_key(const Landing& landing, bool on_left) const;

    void disk(Vec2 middle, float radius, bool footprint = true) const;
    void sector(Vec2 way, float half_angle, bool footprint = true) const;
    void sector_sigil(Vec2 way, float half_angle) const;
    void lane(Vec2 from, Vec2 to, float half_width) const;
    void guide(Vec2 from, Vec2 to) const;
    void area(const Area& area, bool footprint) const;
    void sigil(Vec2 at, float radius) const;

    Program program_{"aim"};

    // What is currently drawn.
    Canvas* canvas_ = nullptr;
    const AimMark* mark_ = nullptr;
    Rect bounds_;
    CastGeometry shape_;
    Vec2 origin_{0, 0}, request_{0, 0}, way_{1, 0};
    float strength_ = 1;
};

}
