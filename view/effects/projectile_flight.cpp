#include "view/effects/projectile_flight.hpp"

#include "view/kit/depths.hpp"
#include "view/kit/soft_pictures.hpp"

#include <fmt/format.h>

#include <algorithm>
#include <array>

namespace qf::ProjectileFlight {

namespace {

const Picture& shot_picture(const ShotLook& look) {
    static const auto pictures = [] {
        std::array<std::array<Picture, frames>, 2 * shot_tones> all;
        for (std::size_t i = 0; i < all.size(); ++i)
            for (int frame = 0; frame < frames; ++frame)
                all[i][static_cast<std::size_t>(frame)] = picture(fmt::format(
                    "effects/{}/{}/{}", i % 2 ? "hostile" : "friendly", words<Tone>[i / 2], frame));
        return all;
    }();
    const std::size_t family = std::min(static_cast<std::size_t>(look.tone), shot_tones - 1);
    return pictures[2 * family + (look.hostile ? 1 : 0)]
                   [static_cast<std::size_t>(animation_frame(look.tone, look.age))];
}

}

int animation_frame(Tone tone, float age) {
    const bool quick = tone == Tone::storm || tone == Tone::azure || tone == Tone::steel;
    return static_cast<int>(std::max(age, 0.0f) * (quick ? 24 : 18)) % frames;
}

// One of a swarm keeps its head only, and a new one has no wake yet.
int tail_crop(const ShotLook& shot, bool detail) {
    constexpr float grows_s = 0.08f;
    const int cut = shot.compact ? 16 : detail ? 0 : 12;
    return std::max(cut, 20 - static_cast<int>(250 * std::clamp(shot.age, 0.0f, grows_s)));
}

// Magic shines around itself, and hottest at its heart.
void draw(Canvas& canvas, const ShotLook& shot, Vec2 at, bool detail) {
    static const Picture arrow = picture("effects/arrow");
    auto shine = [&](int depth, float size, float strength) {
        auto scope = canvas.push();
        canvas.depth(depth);
        canvas.blend(Blend::add);
        canvas.soft(true);
        canvas.draw(ProtoSprites::glow_tex(), {at - size / 2, Vec2(size)}, shot.colour.with_alpha(strength));
    };
    const bool shines = !shot.arrow && !shot.compact;
    const float size = shot.arrow ? 1.8f : std::max(shot.radius / 4, 1.0f) * (shot.compact ? 1.3f : 2.0f);
    if (shines) shine(depth::bolt_halo, 40, 0.6f);
    auto scope = canvas.push();
    canvas.depth(depth::bolts);
    Picture shown = shot.arrow ? arrow : shot_picture(shot);
    if (!shot.arrow) {
        const float cut = static_cast<float>(tail_crop(shot, detail)) * shown.size.x / 35;
        shown = shown.part({{cut, 0}, {shown.size.x - cut, shown.size.y}});
    }
    canvas.sprite(shown, at, {.turn = angle_of(shot.heading), .scale = Vec2(size)});
    if (shines) shine(depth::bolts, 15, 0.8f);
}

}
