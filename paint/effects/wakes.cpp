/*
 * Paints one frame of a trail made of two strokes, picked by style from a fixed table. worn_wake
 * walks along each stroke in steps of at most a pixel, and draw_sample turns every step into a
 * light pixel, with shadow and glint except near the tail. The two strokes sway in opposite phase,
 * while one mote for each drifts towards the tail and fades.
 */
#include "paint/effects/effects.hpp"

#include <cmath>
#include <vector>

namespace qf::paint {

namespace {

// An upper and a lower stroke for each style, from the tail to the head.
using Stroke = std::vector<Vec2>;
const std::array<std::array<Stroke, 2>, 6>& strokes() {
    // Neighbouring points must differ, because worn_wake divides by a step count taken from their
    // distance.
    static const std::array<std::array<Stroke, 2>, 6> all{{
        {{{{-27, -4}, {-20, -1}, {-14, -4}, {-8, -3}, {-5, -1}},
          {{-23, 0}, {-16, 4}, {-12, 1}, {-7, 3}, {-5, 1}}}},
        {{{{-28, -2}, {-22, -3}, {-17, -2}, {-15, -6}, {-11, -3}, {-6, -2}},
          {{-23, 3}, {-15, 3}, {-12, 6}, {-10, 2}, {-6, 1}}}},
        {{{{-28, 0}, {-23, -3}, {-19, 1}, {-16, -4}, {-14, -1}, {-9, -4}, {-5, -2}},
          {{-21, 3}, {-16, 4}, {-13, 2}, {-8, 4}, {-6, 2}}}},
        {{{{-27, -4}, {-23, -3}, {-18, -4}, {-12, -3}, {-8, -1}, {-6, -2}},
          {{-26, 5}, {-20, 5}, {-16, 3}, {-10, 4}, {-6, 2}}}},
        {{{{-29, -1}, {-24, -1}, {-20, -4}, {-15, -6}, {-10, -6}, {-6, -4}},
          {{-25, 1}, {-20, 4}, {-16, 6}, {-10, 5}, {-6, 2}}}},
        {{{{-27, -2}, {-20, -2}, {-16, -4}, {-10, -3}, {-5, -1}},
          {{-24, 2}, {-20, 4}, {-15, 4}, {-12, 5}, {-7, 2}}}},
    }};
    return all;
}

// Pale, with a shadow below and a glint above; it gets thinner towards its tail.
void draw_sample(Painting& painting, Vec2 at, float sway, int frame) {
    // Phase runs from 0 at x = -29 to 1 at x = -5. The sine below pins both ends, and points near
    // y = 8 or -8 move less: at y = -4, phase 0.5 and sway 1, the shift is 0.5 * 2.5 = 1.25
    // pixels.
    const float phase = std::clamp((at.x + 29) / 24, 0.0f, 1.0f);
    at.y += sway * (1 - std::abs(at.y) / 8) * std::sin(pi * phase) * 2.5f;
    const Vec2i texel(glm::round(at));
    const float alpha = 0.19f + 0.75f * phase;
    const float weight = 0.63f + 0.37f * std::sin(1.7f * (11 * phase + static_cast<float>(frame)));
    if (texel.x >= -24) painting.put(texel.x, texel.y + 1, Color(0.2f, 0.17f, 0.3f, 0.84f * alpha));
    if (texel.x >= -24 && phase > 0.36f && weight > 0.33f)
        painting.put(texel.x, texel.y - 1, Color(0.45f, 0.38f, 0.56f, 0.72f * alpha));
    painting.put(texel.x, texel.y, Color(1, 0.9f + 0.1f * weight, 1, alpha));
}

}

Picture worn_wake(std::size_t style, int frame) {
    Painting painting(35, 17, {29, 8});
    for (int layer = 0; layer < 2; ++layer) {
        const Stroke& stroke = strokes()[style][static_cast<std::size_t>(layer)];
        const float sway =
            std::sin(tau * static_cast<float>(frame) / flight_frames + pi * static_cast<float>(layer));
        for (std::size_t i = 1; i < stroke.size(); ++i) {
            // Rounding up leaves no holes: from (-27, -4) to (-20, -1) it is 7.6 pixels, so 8
            // steps.
            const int steps = static_cast<int>(std::ceil(glm::distance(stroke[i - 1], stroke[i])));
            for (int k = 0; k <= steps; ++k)
                draw_sample(
                    painting,
                    qf::lerp(stroke[i - 1], stroke[i], static_cast<float>(k) / static_cast<float>(steps)),
                    sway, frame);
        }
        const int aside = 7 + (frame + layer) % 2;
        // The mote lies across from its stroke. In frame 5 the second one would be at -30, so max
        // holds it at -29.
        painting.put(std::max(-29, -18 - 2 * frame - 2 * layer), layer == 0 ? aside : -aside,
                     Color(0.91f, 0.77f, 1, 0.61f - 0.072f * static_cast<float>(frame)));
    }
    return painting.finish("wake", 2);
}

}
