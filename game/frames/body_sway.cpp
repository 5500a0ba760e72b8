#include "game/frames/body_sway.hpp"

#include "game/frames/actor_frames.hpp"

#include <algorithm>

namespace qf {

FloatForm float_form(std::string_view bundle, FloatForm otherwise) {
    const std::string_view rig = bundle_art::rig_of(bundle);
    if (rig == "shade") return FloatForm::shade;
    if (rig == "frostwisp") return FloatForm::frost;
    return rig == "gloamfen_wisp" ? FloatForm::wisp : otherwise;
}

void BodySway::step(float pace, float seconds) {
    constexpr float eases = 5, wraps = 12 * tau;
    travel += glm::clamp(std::min(pace, 1.0f) - travel, -eases * seconds, eases * seconds);
    phase += seconds * (floats() ? lerp(1.8f, 2.5f, travel) : lerp(3.6f, 14, travel));
    if (phase >= wraps) phase -= wraps;
}

Transform BodySway::over(const BodyPlace& rest) const {
    const float facing = rest.flip ? -1.0f : 1.0f;
    auto around = [&](const Transform& shape, Vec2 aside) {
        return Transform::move(rest.position + aside * rest.scale.x) * shape *
               Transform::move(-rest.position);
    };
    switch (form) {
        case FloatForm::grounded: {
            const float breath = std::sin(phase) * lerp(0.012f, 0.036f, travel);
            const float gait = std::sin(phase / 2) * travel;
            return around(
                Transform::turn(gait * 0.026f * facing) * Transform::scale({1 - 0.42f * breath, 1 + breath}),
                {0, 0});
        }
        case FloatForm::frost:  // leans back while it moves
            return around(Transform::turn(std::sin(phase / 2 - 0.62f * travel) * 0.012f * facing),
                          {-0.42f * travel * facing, -0.86f + 0.14f * std::cos(phase / 2)});
        default: {
            const float slow = form == FloatForm::shade ? 0.72f : 1;
            return around(Transform::turn((std::sin(phase - 0.65f) * 0.018f - 0.035f * travel) * facing),
                          {0.68f * std::sin(phase), -0.75f - 0.44f * std::cos(phase) * slow});
        }
    }
}

}
