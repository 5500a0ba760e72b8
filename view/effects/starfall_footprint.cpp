#include "view/effects/starfall_footprint.hpp"

#include "view/effects/cast_shapes.hpp"
#include "view/effects/effect.hpp"
#include "view/kit/depths.hpp"

#include <algorithm>

namespace qf {

namespace {

constexpr Color backing(0x131b24, 0.8f), waiting(0x5d6b74);
constexpr float contact_s = 0.1f;    // all of it flashes as its star lands
constexpr float forgotten_s = 0.5f;  // its caster is gone: no star will come

}

// A star is identified by its place and size, from its first happening to its last.
void StarfallFootprint::hear(const Starfall& told) {
    const bool landed = told.moment == Starfall::Moment::impact;
    const Mark mark{.told = told, .life = landed ? contact_s : told.left + forgotten_s};
    const auto known = std::ranges::find_if(marks_, [&](const Mark& other) {
        return other.told.at == told.at && other.told.radius == told.radius;
    });
    if (known != marks_.end())
        *known = mark;
    else if (marks_.size() < most)
        marks_.push_back(mark);
}

void StarfallFootprint::step(float seconds) {
    for (Mark& mark : marks_) mark.age += seconds;
    std::erase_if(marks_, [](const Mark& mark) { return mark.age >= mark.life; });
}

void StarfallFootprint::draw(Canvas& canvas) const {
    auto scope = canvas.push();
    canvas.depth(depth::footprint_rings);
    for (const Mark& mark : marks_) ring(canvas, mark);
}

// A star that still waits for its turn has thin, dark dashes.
void StarfallFootprint::ring(Canvas& canvas, const Mark& mark) {
    using namespace cast_shapes;
    const bool waits = mark.told.moment == Starfall::Moment::armed,
               landed = mark.told.moment == Starfall::Moment::impact;
    const Color colour = glow_of(mark.told.tone, mark.told.tint);
    const float come = landed ? 1.0f : waits ? 0.0f : mark.age / std::max(mark.told.left, 0.01f);
    for (int i = 0; i < dashes; ++i) {
        const bool lit = come * dashes > static_cast<float>(i);
        auto dash = [&](float inside, float width, Color ink) {
            draw_dash(canvas, mark.told.at, mark.told.radius - inside, i, ink, stroke(width));
        };
        if (!waits) dash(1.5f, 3, backing);
        dash(1, lit ? 1.8f : 1,
             landed ? colour.mixed(Color(), 0.7f)
             : lit  ? colour.mixed(Color(), 0.3f)
                    : waiting);
    }
}

}
