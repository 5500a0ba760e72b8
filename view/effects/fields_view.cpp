#include "view/effects/fields_view.hpp"

#include "view/kit/depths.hpp"

namespace qf {

Effect FieldsView::picture_of(const HazardField& field) const {
    auto picture = [&] {
        switch (field.kind) {
            case FieldKind::fire: return fire(field.at, field.radius).in(Tone::ember);
            case FieldKind::lava: return fire(field.at, field.radius).in(Tone::gold);
            case FieldKind::earth: return broken_ground(field.at, field.radius).in(Tone::stone);
            case FieldKind::mire: return broken_ground(field.at, field.radius).in(Tone::venom);
            case FieldKind::frost: return broken_ground(field.at, field.radius).in(Tone::frost);
        }
        return Effect();
    }();
    picture.life = field.seconds;
    picture.age = std::max(field.seconds - static_cast<float>(field.until - stage_.real_time), 0.0f);
    return picture;
}

void FieldsView::shine(ProtoDarkness& darkness) const {
    for (const HazardField& field : stage_.fields.all()) {
        const bool burns = field.kind == FieldKind::fire || field.kind == FieldKind::lava;
        if (burns)
            darkness.queue_light({{field.at, 24 + 1.4f * field.radius, 1, picture_of(field).glow()}, false});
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
