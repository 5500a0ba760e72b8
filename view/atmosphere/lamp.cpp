/*
 * Computes a lamp's light from the clock and the lamp's own fields alone, so nothing has to be
 * stepped or stored between frames.
 */
#include "view/atmosphere/lamp.hpp"

#include "engine/base/hash.hpp"

#include <algorithm>

namespace qf {

Light Lamp::at(double clock_s, float effects) const {
    float phase = chance_at(place, 1) * tau,
          t = static_cast<float>(clock_s) * rate * (0.8f + 0.4f * chance_at(place, 2));
    float wave = 0.6f * std::sin(t + phase) + 0.4f * std::sin(2.3f * t + 1.7f * phase);
    // `wave` stays within -1 and 1, so at full effects the strength swings by at most 0.3 of
    // `flicker`.
    float now = strength * (1 + flicker * lerp(0.1f, 0.3f, effects) * wave);
    return {{place, radius, std::clamp(now, 0.0f, 1.0f), tint}, false, true};
}

}
