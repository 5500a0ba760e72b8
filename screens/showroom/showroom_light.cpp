/*
 * Draws the moving light of two showroom pieces: flames with embers at the gate, strands and cold
 * motes at the shrine. Nothing is stored between frames; every position and strength is worked out
 * from the time passed in. The loop closes because the sines run a whole number of turns in
 * `showroom_loop_s`, and because particles are invisible at the moment they start again. Anything
 * added here has to keep both rules.
 */
#include "screens/showroom/showroom_light.hpp"

#include "view/kit/soft_pictures.hpp"

namespace qf {

namespace {

// Subtracting the floor keeps the result from 0 up to 1 for negative numbers too: -0.3 gives 0.7.
float fraction(float number) { return number - std::floor(number); }

// `share` is a part of the art's size, so the lights stay on their sockets when the piece is
// scaled.
Vec2 socket(const Rect& art, Vec2 share) { return art.pos + share * art.size; }

// Motes snap to whole pixels. The larger ones first get a faint 4 by 2 halo, which the core then
// covers in part.
void draw_mote(Canvas& canvas, Vec2 at, int size, Color color) {
    at = glm::round(at);
    if (size > 1) canvas.rect({at - Vec2(1, 0), {4, 2}}, color.with_alpha(color.a / 4));
    canvas.rect({at, {1, size}}, color);
}

void draw_flame(Canvas& canvas, Vec2 base, float phase, float scale) {
    // Stays between 0 and 1, so the tip's `rise` lies between 15 and 21. The factors of `phase`
    // are whole numbers, as the loop requires.
    const float flicker = 0.5f + 0.3f * std::sin(7 * phase) + 0.2f * std::sin(11 * phase);
    const float bend = std::round(3 * std::sin(5 * phase) + std::sin(8 * phase));
    const float rise = std::round(15 + 6 * flicker);
    draw_pool(canvas, base - Vec2(0, 8), scale * Vec2(29, 37), {1, 0.42f, 0.12f, 0.17f + 0.13f * flicker});

    std::array<Vec2, 7> outer{{{-5, -2}, {-6, -7}, {-2, -12}, {bend, -rise}, {4, -10}, {6, -3}, {2, 0}}};
    for (Vec2& point : outer) point = glm::round(base + scale * point);
    canvas.polygon(outer, Color(0xee792e));
    std::array<Vec2, 5> inner{{{-3, -2}, {-2, -7}, {0.4f * bend, -0.72f * rise}, {3, -7}, {2, -2}}};
    for (Vec2& point : inner) point = base + scale * point;
    canvas.polygon(inner, Color(0xffd094));
    draw_mote(canvas, base - scale * Vec2(1, 5), 2, Color(0xfff0bf));
}

void draw_embers(Canvas& canvas, Vec2 base, float side, float time_s) {
    constexpr int count = 13;
    for (int i = 0; i < count; ++i) {
        const auto number = static_cast<float>(i);
        // An ember rises twice per loop; 0.161 spreads the starts of the thirteen.
        const float way = fraction(2 * time_s / showroom_loop_s + 0.161f * number + side);
        // The second term pulls embers towards the middle of the gate, since `side` is -1 on the
        // left and 1 on the right.
        const float sway =
            10 * std::sin(2.8f * number + 3 * way) - side * way * (7 + 9 * static_cast<float>(i % 5));
        const Vec2 at = base + Vec2(sway * (0.1f + way), -4 - way * (20 + static_cast<float>(19 * i % 51)));
        // Zero at both ends of the way, which hides the jump from the top back to the flame.
        const float alpha = std::sin(pi * way) * (1 - 0.6f * way);
        draw_mote(canvas, at, i % 5 == 0 ? 2 : 1, {1, 0.54f + 0.29f * (1 - way), 0.24f, alpha});
    }
}

void draw_strands(Canvas& canvas, Vec2 base, float phase, float breath) {
    for (int strand = 0; strand < 3; ++strand) {
        const auto number = static_cast<float>(strand);
        std::array<Vec2, 16> points;
        for (std::size_t i = 0; i < points.size(); ++i) {
            const float way = static_cast<float>(i) / static_cast<float>(points.size() - 1);
            // The sine closes each strand to a point at its foot and its tip.
            const float half_width = (9 + 5 * number) * std::sin(pi * way);
            points[i] = glm::round(base + Vec2(half_width * std::sin(phase + 4.2f * way + 2.2f * number),
                                               -way * (46 + 8 * number)));
        }
        // The wide, faint line goes first, as a glow beneath the thin, bright one.
        canvas.polyline(points, {0.36f, 0.78f, 0.99f, 0.12f + 0.17f * breath}, {.width = 3});
        canvas.polyline(points, {0.63f, 0.93f, 1, 0.23f + 0.21f * breath});
    }
}

void draw_cold_motes(Canvas& canvas, Vec2 base, float time_s, float breath) {
    constexpr int count = 23;
    const float phase = tau * time_s / showroom_loop_s;
    for (int i = 0; i < count; ++i) {
        const auto number = static_cast<float>(i);
        const float way = fraction(time_s / showroom_loop_s + 0.173f * number);
        const Vec2 at = base + Vec2((7 + 47 * way) * std::sin(tau * way + 2.3f * number + phase),
                                    -way * (19 + static_cast<float>(19 * i % 57)));
        // The mote has faded out when `way` wraps from 1 to 0, so its leap back to the base
        // doesn't show.
        const float alpha = std::pow(std::sin(pi * way), 1.5f) * (0.45f + 0.45f * breath);
        draw_mote(canvas, at, i % 5 == 0 ? 2 : 1, {0.66f, 0.96f, 1, alpha});
    }
}

}

void draw_pool(Canvas& canvas, Vec2 center, Vec2 radii, Color color) {
    // The scope keeps soft drawing to this one picture.
    auto scope = canvas.push();
    canvas.soft(true);
    canvas.draw(sprites::glow_picture(), {center - radii, 2.0f * radii}, color);
}

void draw_gate_light(Canvas& canvas, const Rect& gate, float time_s) {
    for (float side : {-1.0f, 1.0f}) {
        const Vec2 base = socket(gate, {0.5f + 0.324f * side, 0.779f});
        // `side` also shifts the phase, so that the two flames don't move alike.
        draw_flame(canvas, base, tau * time_s / showroom_loop_s + side, 0.72f);
        draw_embers(canvas, base, side, time_s);
    }
}

void draw_shrine_light(Canvas& canvas, const Rect& shrine, float time_s) {
    const Vec2 base = socket(shrine, {0.5f, 0.575f});
    const float phase = tau * time_s / showroom_loop_s;
    // Swings between 0 and 1, with two and three whole turns per loop.
    const float breath = 0.5f + 0.35f * std::sin(2 * phase) + 0.15f * std::sin(3 * phase);
    draw_pool(canvas, base - Vec2(0, 15), {36, 58}, {0.26f, 0.74f, 0.92f, 0.11f + 0.09f * breath});
    for (float side : {-1.0f, 1.0f}) {
        const Vec2 lamp = socket(shrine, {0.5f + 0.248f * side, 0.56f});
        draw_pool(canvas, lamp, {18, 16}, {0.37f, 0.8f, 1, 0.16f + 0.1f * breath});
        draw_mote(canvas, lamp + Vec2(1.5f + std::sin(3 * phase + side), -2), 2, {0.61f, 1, 0.92f, 0.7f});
    }
    draw_strands(canvas, base, phase, breath);
    draw_cold_motes(canvas, base, time_s, breath);
}

}
