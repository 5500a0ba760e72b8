#pragma once

#include "engine/base/geometry.hpp"

namespace qf {

// The day of a hunt: three minutes from one noon to the next. Its clock starts at noon.
constexpr double day_cycle_s = 180;

float night_at(double day_s);       // 0 at noon, 1 at midnight
double day_s_at_hour(double hour);  // of a clock with 24 hours: 12 is noon

struct Sun {
    Vec2 cast{0.53f, 0.49f};  // how far a shadow reaches for each pixel of height
    float shadow = 0.57f;     // how dark it is
    float daylight = 1;       // 0 in the dark
};
Sun sun_at(double day_s);

}
