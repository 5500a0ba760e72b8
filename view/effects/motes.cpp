#include "view/effects/motes.hpp"

#include "view/kit/depths.hpp"
#include "view/kit/soft_pictures.hpp"

namespace qf {

Motes::Motes() {
    for (Mote& mote : all_) mote.colour = rng_.chance(0.7) ? Color(1, 0.78f, 0.42f) : Color(0.5f, 0.9f, 1);
}

void Motes::place(Mote& mote, const Rect& box) {
    mote.base = box.pos + box.size * Vec2(rng_.range(0.0f, 1.0f), rng_.range(0.0f, 1.0f));
    mote.phase = rng_.range(0.0f, tau);
    mote.speed = rng_.range(0.5f, 1.6f);
    mote.size = rng_.range(1.4f, 3.6f);
    mote.drift = {rng_.range(-4.0f, 4.0f), rng_.range(-3.0f, 1.0f)};
}

void Motes::step(float seconds, const Rect& seen) {
    clock_s_ += seconds;
    const Rect box{seen.center() - 0.55f * seen.size, 1.1f * seen.size};
    for (std::size_t i = 0; i < shown().size(); ++i) {
        Mote& mote = all_[i];
        if (!mote.base || !box.contains(*mote.base)) place(mote, box);
        *mote.base += (mote.drift + wind) * seconds;
    }
}

void Motes::draw(Canvas& canvas) const {
    auto scope = canvas.push();
    canvas.depth(depth::motes);
    canvas.blend(Blend::add);
    canvas.soft(true);
    for (const Mote& mote : shown()) {
        if (!mote.base) continue;
        const float beat = clock_s_ * mote.speed;
        const Vec2 at =
            *mote.base + Vec2(9 * std::sin(beat + mote.phase), 6 * std::cos(0.7f * beat + 1.7f * mote.phase));
        const float alpha = 0.525f + 0.275f * std::sin(2.1f * beat + 3 * mote.phase);
        const Color colour = biome_tint == Color() ? mote.colour : mote.colour.mixed(biome_tint, 0.72f);
        canvas.draw(sprites::glow_picture(), {at - mote.size / 2, Vec2(mote.size)}, colour.with_alpha(alpha));
    }
}

}
