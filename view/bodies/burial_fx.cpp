#include "view/bodies/burial_fx.hpp"

#include "engine/text/lang.hpp"

namespace qf::burial_fx {

namespace {

constexpr float whole_s = 2, heaves_per_s = 1.5f;

void draw_stone(Canvas& canvas, Rect stone, Color colour) {  // without its corners
    canvas.rect({stone.pos + Vec2(1, 0), stone.size - Vec2(2, 0)}, colour);
    canvas.rect({stone.pos + Vec2(0, 1), stone.size - Vec2(0, 2)}, colour);
}

// A heap to one side, which slides away as the hunter climbs out.
void draw_heap(Canvas& canvas, Vec2 at, float side, float alpha) {
    constexpr Color outline(0x2b2430), stone(0x8a7160), shade(0x5f4c4c), lit(0xc9ab83);
    constexpr std::array<Rect, 4> heap{
        {{{-3, -9}, {8, 7}}, {{4, -5}, {8, 7}}, {{-8, -4}, {9, 8}}, {{0, -2}, {6, 5}}}};
    for (Rect piece : heap) {
        if (side < 0) piece.pos.x = -piece.pos.x - piece.size.x;
        piece.pos += glm::round(at) + Vec2(0, 2);
        draw_stone(canvas, piece.grown(1), outline.with_alpha(alpha));
        draw_stone(canvas, piece, shade.with_alpha(alpha));
        draw_stone(canvas, {piece.pos, piece.size - Vec2(0, 2)}, stone.with_alpha(alpha));
        canvas.rect({piece.pos + Vec2(1, 0), {piece.size.x - 3, 1}}, lit.with_alpha(alpha));
    }
}

void draw_dust(Canvas& canvas, Vec2 at, float side, float beat, float alpha) {
    constexpr Color dust(0.78f, 0.62f, 0.43f);
    for (float i = 0; i < 3; ++i) {
        const float flight = glm::fract(beat + 0.19f * i);
        const Vec2 mote = at + Vec2(side * (i + 8 * flight), -3 - 18 * flight * (1 - flight));
        canvas.rect({glm::round(mote), Vec2(std::round(2 + flight))},
                    dust.with_alpha(0.6f * (1 - flight) * alpha));
    }
}

void draw_time(Canvas& canvas, float seconds_left, Vec2 at) {
    constexpr float width = 40;
    canvas.text(lang::t("hunter_buried"), at - Vec2(0, 50),
                {.color = Color(0xffd592),
                 .outline = 1.5f,
                 .outline_color = Color(0x211512),
                 .align = Align::center});
    const Vec2 corner = glm::round(at - Vec2(width / 2, 47));
    canvas.rect(Rect{corner, {width, 2}}.grown(1), Color(0x241914));
    canvas.rect({corner, {std::round(width * seconds_left / whole_s), 2}}, Color(0xefae5b));
}

}

void draw(Canvas& canvas, float seconds_left, Vec2 at) {
    if (seconds_left <= 0) return;
    const float gone = whole_s - seconds_left, beat = glm::fract(heaves_per_s * gone);
    const float heave = std::sin(pi * beat) * (1 + gone),
                clear = 1 - glm::smoothstep(0.0f, 0.44f, seconds_left);
    for (float side : {-1.0f, 1.0f}) {
        const Vec2 heap = at + Vec2(side * (8 + heave + 8 * clear), 3 * clear - 0.55f * heave);
        draw_heap(canvas, heap, side, 1 - clear);
        draw_dust(canvas, heap, side, beat, 1 - clear);
    }
    draw_time(canvas, seconds_left, at);
}

}
