/*
 * Paints the mist into a small target of its own and then stretches that over the canvas, so the
 * costly shader runs on few pixels.
 */
#include "view/atmosphere/fog.hpp"

namespace qf {

void Fog::draw(Canvas& canvas, const View& view, const Rect& place, float night) {
    constexpr float veil_height = 120;
    // Made anew when the canvas changes size. A canvas 360 high gets a scale of one third.
    if (!veil_ || veil_->size() != canvas.size())
        veil_.emplace(canvas.size(), veil_height / canvas.size().y, true);
    program_.set("density", lerp(0.18f, 0.3f, night) * weather * lerp(0.5f, 1.0f, effects));
    program_.set("tint", tint);
    Quad whole{Transform::move(canvas.size() * 0.5f) * Transform::scale(canvas.size()),
               {},
               {place.pos.x, place.pos.y, place.size.x, place.size.y}};
    canvas.paint(*veil_, [&](Canvas& veil) {
        veil.view(view);
        veil.quads(program_, {&whole, 1});
    });
    auto scope = canvas.push();
    canvas.soft(true);
    canvas.target(*veil_, {{0, 0}, canvas.size()});
}

}
