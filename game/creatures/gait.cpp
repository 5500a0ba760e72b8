#include "game/creatures/gait.hpp"

#include <cmath>

namespace qf {

Gait show_gait(CreatureLook& look, Vec2 stepped) {
    const bool walks = glm::length(stepped) > 0.15f;
    if (walks && std::abs(stepped.x) > 0.02f) look.body.place.flip = stepped.x < 0;
    const FrameSet* art = look.body.anim.set();
    const bool drifts = look.sway.floats() && !(art && art->baked_spirit_motion);
    return {walks, walks && !drifts ? "walk" : "idle"};
}

bool ends_stride(float& stride, float distance) {
    stride += distance;
    if (stride < stride_px) return false;
    stride = std::fmod(stride, static_cast<float>(stride_px));
    return true;
}

float trait_of(BodyId id, double trait) {
    return static_cast<float>(glm::fract(trait * static_cast<double>(id)));
}

}
