#include "game/world/day_cycle.hpp"

#include <algorithm>

namespace qf {

namespace {

float phase_at(double day_s) { return static_cast<float>(std::fmod(day_s, day_cycle_s) / day_cycle_s) * tau; }

float smooth(float from, float to, float value) {
    float share = std::clamp((value - from) / (to - from), 0.0f, 1.0f);
    return share * share * (3 - 2 * share);
}

}

float night_at(double day_s) { return 0.5f - 0.5f * std::cos(phase_at(day_s)); }

double day_s_at_hour(double hour) { return (hour + 12) / 24 * day_cycle_s; }

Sun sun_at(double day_s) {
    float night = night_at(day_s), daylight = 1 - smooth(0.28f, 0.76f, night);
    Vec2 away = direction_at(0.74f + 0.4f * std::sin(phase_at(day_s)));
    return {away * lerp(0.72f, 1.28f, night), 0.57f * daylight, daylight};
}

}
