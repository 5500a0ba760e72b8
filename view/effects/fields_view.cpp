#include "view/effects/fields_view.hpp"

#include "view/kit/depths.hpp"

namespace qf {

namespace {

struct KindLook {
    EffectShape shape;
    EffectRamp ramp;
};
constexpr std::array<KindLook, 5> looks{{{EffectShape::fire, EffectRamp::ember},
                                         {EffectShape::broken_ground, EffectRamp::stone},
                                         {EffectShape::broken_ground, EffectRamp::venom},
                                         {EffectShape::fire, EffectRamp::gold},
                                         {EffectShape::broken_ground, EffectRamp::frost}}};

}

Effect FieldsView::picture_of(const HazardField& field) const {
    const auto& [shape, ramp] = looks[static_cast<std::size_t>(field.kind)];
    const auto left = static_cast<float>(field.until - stage_.real_time);
    return {.shape = shape,
            .ramp = ramp,
            .at = field.at,
            .radius = field.radius,
            .life = field.seconds,
            .age = std::max(field.seconds - left, 0.0f)};
}

void FieldsView::shine(ProtoDarkness& darkness) const {
    for (const HazardField& field : stage_.fields.all()) {
        const Effect picture = picture_of(field);
        if (picture.shape == EffectShape::fire)
            darkness.queue_light({{field.at, 24 + 1.4f * field.radius, 1, glow_of(picture.ramp)}, false});
    }
}

void FieldsView::draw(Canvas& canvas) const {
    std::vector<Quad> quads;
    for (const HazardField& field : stage_.fields.all()) quads.push_back(picture_of(field).quad());
    auto scope = canvas.push();
    canvas.depth(depth::burning_ground);
    canvas.quads(program_, quads);
}

}
