#include "view/effects/red_thunder_art.hpp"

#include "view/effects/cast_shapes.hpp"
#include "view/kit/depths.hpp"

namespace qf {

using cast_shapes::stroke;

// A straight line with kinks.
void RedThunderArt::trace(Vec2 from, Vec2 to, float amplitude, std::span<Vec2> points) {
    const Vec2 aside = left_of(direction_of(to - from));
    for (std::size_t i = 0; i < points.size(); ++i) {
        const bool inner = i > 0 && i + 1 < points.size();
        points[i] = lerp(from, to, static_cast<float>(i) / static_cast<float>(points.size() - 1)) +
                    aside * (inner ? rng_.range(-amplitude, amplitude) : 0.0f);
    }
}

void RedThunderArt::strike(std::span<const Vec2> contacts, Color tint) {
    if (contacts.size() < 2) return;
    Strike one{.tint = tint};
    const Vec2 impact = contacts[1];
    trace(impact + Vec2(-23, -116), impact, 9, one.spine);
    trace(one.spine[3], one.spine[3] + Vec2(23, 25), 3.5f, one.right);
    trace(one.spine[6], one.spine[6] + Vec2(-20, 17), 3.5f, one.left);
    one.link_count = std::min(contacts.size() - 1, max_links);
    for (std::size_t i = 0; i < one.link_count; ++i) trace(contacts[i], contacts[i + 1], 3.5f, one.links[i]);
    strikes_.add(one);
}

void RedThunderArt::draw(Canvas& canvas) const {
    auto scope = canvas.push();
    canvas.depth(depth::bursts);
    for (const Strike& one : strikes_.live()) {
        const float power =
            std::max(std::exp(-12 * one.age), 0.78f * std::exp(-42 * std::abs(one.age - 0.15f)));
        const Color tint = one.tint.with_alpha(power);
        canvas.polyline(one.right, tint, stroke(1.1f));
        canvas.polyline(one.left, tint, stroke(1.1f));
        canvas.polyline(one.spine, one.tint.with_alpha(0.23f * power), stroke(8));
        canvas.polyline(one.spine, tint, stroke(3.2f));
        canvas.polyline(one.spine, Color(1, 0.91f, 0.84f, power), stroke(1.2f));
        for (std::size_t i = 0; i < one.link_count; ++i) {
            canvas.polyline(one.links[i], tint, stroke(2.4f));
            canvas.polyline(one.links[i], Color(1, 0.77f, 0.62f, power), stroke(0.8f));
        }
    }
}

}
