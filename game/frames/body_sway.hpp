#pragma once

#include "game/frames/body_place.hpp"

namespace qf {

WORDS(FloatForm, grounded, wisp, shade, frost);

// Returns how the body's art floats, or `otherwise` if it doesn't.
FloatForm float_form(std::string_view bundle, FloatForm otherwise);

// How a body moves in addition to its pictures: it breathes, rocks as it walks, or drifts in the air. This
// never affects hits.
struct BodySway {
    FloatForm form = FloatForm::grounded;
    float phase = 0;   // radians
    float travel = 0;  // 0 at rest, 1 at its full pace

    void step(float pace, float seconds);  // `pace` is a share of the full pace
    Transform over(const BodyPlace& rest) const;
    bool floats() const { return form != FloatForm::grounded; }

    static void fields(auto& field, auto& sway) {  // the phase isn't sent: each machine has its own
        field("form", sway.form);
        field("travel", sway.travel, in_steps(0.05));
    }
};

}
