#include "view/effects/starfall_footprint.hpp"

#include "view/effects/cast_shapes.hpp"
#include "view/kit/depths.hpp"

#include <algorithm>

namespace qf {

namespace {

constexpr Color backing(0x131b24), charge(0xb9e6ed), contact_ink(0xf2fcff), waiting_ink(0xa7b9c1);
constexpr float contact_s = 0.1f;    // a ring flashes as its star lands
constexpr float forgotten_s = 0.5f;  // whoever cast it is gone: no star comes any more

}

void StarfallFootprint::hear(const Starfall& told) {
    const bool landed = told.moment == Starfall::Moment::impact;
    const Mark mark{told, landed ? contact_s : told.left + forgotten_s, landed};
    const auto known = std::ranges::find_if(marks_, [&](const Mark& other) {
        return other.told.who == told.who && other.told.burst == told.burst;
    });
    if (known != marks_.end())
        *known = mark;
    else if (marks_.size() < most)
        marks_.push_back(mark);
}

void StarfallFootprint::step(float seconds) {
    for (Mark& mark : marks_) mark.left_s -= seconds;
    std::erase_if(marks_, [](const Mark& mark) { return mark.left_s <= 0; });
}

void StarfallFootprint::draw(Canvas& canvas) const {
    auto scope = canvas.push();
    canvas.depth(depth::footprint_rings);
    for (const Mark& mark : marks_) ring(canvas, mark);
}

// One of several is plainer than a star that comes alone, and plainer still while it waits for its turn.
void StarfallFootprint::ring(Canvas& canvas, const Mark& mark) {
    using cast_shapes::draw_edge;
    const Vec2 at = mark.told.at;
    const float radius = mark.told.radius;
    const bool one_of_several = mark.told.beat > 0;
    if (mark.told.moment == Starfall::Moment::armed && one_of_several) {
        draw_edge(canvas, at, radius - 1.5f, backing, {.width = 3});
        return draw_edge(canvas, at, radius - 0.5f, waiting_ink, {.width = 1});
    }
    const Color ink = mark.contact ? contact_ink : charge;
    const float width = one_of_several && mark.contact ? 2.4f : 1.6f;
    draw_edge(canvas, at, radius - 2, backing, {.width = 4});
    draw_edge(canvas, at, radius - width / 2, ink, {.width = width});
    if (one_of_several) return;
    for (int i = 0; i < 4; ++i) {
        const Vec2 out = direction_at(tau / 4 * static_cast<float>(i));
        canvas.line(at + out * (radius - 1), at + out * (radius - 5), backing, {.width = 3});
        canvas.line(at + out * (radius - 1), at + out * (radius - 5), ink, {.width = 1.6f});
    }
}

}
