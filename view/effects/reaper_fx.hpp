#pragma once

#include "engine/canvas/canvas.hpp"

// The reaper's form, and what it casts: shadow with a violet edge, and lightning that grows with its rank.
namespace qf::reaper_fx {

constexpr Color violet(0xac64ff), crimson(0xff435b), azure(0x4bbdff), shadow(0x080510), edge(0xe4c4ff);

struct Form {
    Vec2 at{0, 0};  // of the hunter's picture
    bool facing_left = false;
    int rank = 1;               // to 3
    float time = 0, swing = 0;  // seconds; radians that a heavy blow turns the scythe
};
void draw_hunter(Canvas& canvas, const Form& form, bool detail);

struct Sweep {
    Vec2 start{0, 0}, end{0, 0};
    float radius = 0, half_arc = 0, left = 1;
};
void draw_sweep(Canvas& canvas, const Sweep& sweep, bool detail);

}
