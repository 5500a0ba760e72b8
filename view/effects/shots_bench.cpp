#include "engine/canvas/scene.hpp"
#include "view/effects/effect.hpp"
#include "view/effects/projectile_flight.hpp"

// Every shot as it leaves a hand, in flight, as a hostile one, in a swarm, with an ornament, and diagonally:
//
//     workbench shot shots --canvas 480x330 --size 1440x990 --out F.png
namespace qf {

namespace {

void draw_shots(Canvas& canvas, const Arguments& given) {
    constexpr Vec2 cell{54, 30};
    constexpr Color day(0x5d7a42), night(0x1c2433), pale(0xf0ead8);
    canvas.rect({{0, 0}, canvas.size()}, given.has("night") ? night : day);
    for (std::size_t i = 0; i < shot_tones; ++i) {
        const auto tone = static_cast<Tone>(i);
        canvas.text(words<Tone>[i], { 4, cell.y*(static_cast<float>(i) + 0.6f) }, {.size = 7, .color = pale});
        auto show = [&](int column, ShotLook look, const std::optional<WornAttack>& worn = {}) {
            look.tone = tone;
            look.colour = glow_of(tone);
            const Vec2 at = cell * Vec2(static_cast<float>(column) + 1.6f, static_cast<float>(i) + 0.5f);
            if (worn) projectile_flight::draw_worn_wake(canvas, look, at, *worn);
            projectile_flight::draw(canvas, look, at, !worn);
        };
        show(0, {.age = 0});
        show(1, {.age = 0.04f});
        show(2, {.age = 0.2f});
        show(3, {.age = 0.36f, .hostile = true});
        show(4, {.age = 0.2f, .compact = true});
        show(5, {.age = 0.2f}, WornAttack{i % worn_elements.size(), Tone::blade, Color(0xffcf7a)});
        show(6, {.heading = {0.8f, 0.6f}, .age = 0.3f});
    }
}

const bench::Scene shots{"shots", draw_shots};

}

}
