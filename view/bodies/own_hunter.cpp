/*
 * Makes a hunter stand out who is behind something or in a crowd, by the degrees that `Hidden`
 * gives. `draw` works in the world and goes from the bottom up: darkness, outline, mount, body.
 * `draw_mark` adds a triangle over the head, in canvas units and not in those of the world.
 */
#include "view/bodies/own_hunter.hpp"

#include "game/skills/hunter_class.hpp"
#include "view/bodies/bodies_view.hpp"
#include "view/bodies/dressed_hunter.hpp"
#include "view/kit/depths.hpp"
#include "view/kit/soft_pictures.hpp"

namespace qf::own_hunter {

namespace {

// Darkens everything right around the hunter.
void draw_room(Canvas& canvas, Vec2 waist, float strength) {
    constexpr Color night(0x070a18);
    constexpr Vec2 far{80, 66}, near{50, 44};
    auto scope = canvas.push();
    canvas.program(nullptr);
    canvas.soft(true);
    for (Vec2 reach : {far, near})
        canvas.draw(sprites::glow_picture(), {waist - reach, 2.0f * reach},
                    night.with_alpha(0.9f * strength));
}

// Limits the white flash of a hit: a hunter who is struck all the time would always be white.
HunterLook unflashed(HunterLook look) {
    constexpr float brightest = 1.15f;
    const Color own = hunter_class(look.worn->class_id).tint;
    Color& tint = look.body.tint;
    // Each colour channel stops at 1.15 times the tint of the class: where that is 0.8, a flash of
    // 3 becomes 0.92. Alpha is kept.
    tint = {std::min(tint.r, brightest * own.r), std::min(tint.g, brightest * own.g),
            std::min(tint.b, brightest * own.b), tint.a};
    return look;
}

}

// The outline is a filled shape, so the body is painted once more over it, and opaque.
void draw(Canvas& canvas, const HunterLook& look, Vec2 at, const Hidden& hidden) {
    constexpr Color light(0xfff6d8), blue_light(0x9cc4ff), shade(0.42f, 0.58f, 1);
    constexpr float line_px = 2, thickest = 3.5f;  // on the canvas; in the world
    const Color tint = Color().mixed(shade, hidden.behind).with_alpha(hidden.shine());
    if (hidden.in_crowd > 0)
        draw_room(canvas, at - Vec2(0, 13), hidden.in_crowd * (1 - 0.6f * hidden.behind));
    // Only an opaque body hides the filled shape of the outline; with less shine it would show
    // through.
    if (hidden.shine() >= 1) {
        const float zoom = glm::length(canvas.transform().x);
        // At zoom 4 a full line is 0.5 wide in the world, which is 2 on the canvas. At zoom 0.5 it
        // would be 4, and is held at 3.5.
        dressed_hunter::draw_outline(canvas, look, at, hidden.most() * std::min(line_px / zoom, thickest),
                                     light.mixed(blue_light, hidden.behind));
        if (look.mount) BodiesView::draw_sprite(canvas, *look.mount, at, tint);
    }
    dressed_hunter::draw_figure(canvas, hidden.in_crowd > 0.5f ? unflashed(look) : look, at, tint);
}

// Up to 12 in a crowd, but no more than 8.4 for being behind something.
float mark_height(const Hidden& hidden) { return 12 * std::max(hidden.in_crowd, 0.7f * hidden.behind); }

void draw_mark(Canvas& canvas, Vec2 feet, float zoom, const Hidden& hidden) {
    constexpr Color green(0x8dffb4), dark(0x0b0d18);
    constexpr float body = 36, edge = 2;
    const float high = mark_height(hidden);
    if (high < 1) return;
    // The body grows with the zoom and the mark does not: at zoom 3 the tip is 110 above the feet.
    const Vec2 tip = feet - Vec2(0, body * zoom + edge);
    auto triangle = [&](Vec2 at, float size, Color colour) {
        canvas.polygon(std::array{at, at + Vec2(-0.65f, -1) * size, at + Vec2(0.65f, -1) * size}, colour);
    };
    auto scope = canvas.push();
    canvas.depth(depth::screen::damage_numbers);
    triangle(tip, high, dark);
    triangle(tip - Vec2(0, edge), high - 2 * edge, green);
}

}
