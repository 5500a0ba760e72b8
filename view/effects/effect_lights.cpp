#include "view/effects/effect_lights.hpp"

#include "view/kit/depths.hpp"
#include "view/kit/soft_pictures.hpp"

namespace qf {

// Fades in quickly and out slowly, and flickers in between.
float EffectLights::strength_of(const EffectLight& light) const {
    const float rise = std::max(std::min(0.12f, 0.22f * light.life), 0.001f),
                tail = std::max(std::min(0.35f, 0.72f * light.life), 0.001f);
    const float shown = light.alpha * glm::smoothstep(0.0f, rise, light.age) *
                        glm::smoothstep(0.0f, tail, light.life - light.age);
    const float phase = light.at.x + light.at.y, beat = light.age * light.rate;
    const float wave = 0.6f * std::sin(beat + phase) + 0.4f * std::sin(2.7f * beat + 1.7f * phase);
    return shown * (1 + light.flicker * lerp(0.12f, 0.35f, quality.intensity) * wave);
}

template <class Do>
void EffectLights::each_shining(const Stage& stage, float step_fraction, Do&& show) const {
    std::size_t room = quality.between(8, lights_.capacity);
    for (const EffectLight& light : lights_.live()) {
        const Body* body = light.on ? stage.find(light.on) : nullptr;
        if (room == 0) return;
        if (light.on && !body) continue;
        --room;
        show(light, light.at + (body ? body->drawn_at(step_fraction) : Vec2(0)), strength_of(light));
    }
}

void EffectLights::queue_lights(Lighting& lighting, const Stage& stage, float step_fraction) const {
    each_shining(stage, step_fraction, [&](const EffectLight& light, Vec2 at, float strength) {
        if (strength > 0.01f)
            lighting.queue_light({{at, light.radius * 1.7f * light.hole,
                                   glm::clamp(strength * 1.45f, 0.0f, 2.15f), light.colour},
                                  light.casts});
    });
}

void EffectLights::draw(Canvas& canvas, const Stage& stage, float step_fraction) const {
    constexpr float squash = 0.45f;
    auto scope = canvas.push();
    canvas.depth(depth::ground_glow);
    canvas.blend(Blend::add);
    canvas.soft(true);
    each_shining(stage, step_fraction, [&](const EffectLight& light, Vec2 at, float strength) {
        const Vec2 reach = light.radius * Vec2(1, squash);
        const float alpha = glm::clamp(strength * (light.casts ? 0.57f : 0.75f), 0.0f, 1.0f);
        canvas.draw(sprites::glow_picture(), {at - reach, 2.0f * reach}, light.colour.with_alpha(alpha));
    });
}

}
