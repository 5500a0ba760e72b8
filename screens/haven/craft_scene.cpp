/*
 * Draws the two animated pictures of work on gear, the anvil and the ring of spirits. Nothing is
 * remembered between frames: time_s drives the endless motions, and worked_s, the age of the last
 * press, drives the effects that run once. Both entry points clip to the scene and move the origin
 * to its corner, so the helpers use coordinates within the scene. They paint from back to front,
 * and the order of the calls decides what covers what.
 */
#include "screens/haven/craft_scene.hpp"

#include "engine/base/hash.hpp"
#include "view/kit/theme.hpp"

#include <algorithm>
#include <cmath>

namespace qf {

namespace {

constexpr Color white{0xfff6df}, coals{0xff9a4a}, spirit{0xcf9dff}, night{0x0c0f1c};
constexpr float middle = CraftScene::size.x / 2;

// When the hammer lands, and when the spirits enter the piece, in seconds after the press.
constexpr float lands_s = 0.06f, called_s = 0.3f;

// A random number from 0 to 1, always the same for the same argument.
float scattered(int number) { return static_cast<float>(chance_at(number, 0, 0)); }

// 1 at the moment when something happens, 0 before it, and then fading to 0.
float afterglow(float age, float happens, float lasts) {
    // With happens 0.06 and lasts 0.7, an age of 0.41 gives 0.5, and from 0.76 on the result stays
    // 0.
    return age < happens ? 0 : std::max(1 - (age - happens) / lasts, 0.0f);
}

// Light from below, drawn as rings.
void draw_glow(Canvas& canvas, Color color, float strength) {
    // The radii shrink from 58 to 10 around one centre, so the faint disks add up and the middle
    // is brightest.
    constexpr int rings = 7;
    canvas.rect({{0, 0}, CraftScene::size}, night);
    for (int i = 0; i < rings; ++i)
        canvas.disk({middle, CraftScene::size.y - 12}, 58 - 8 * static_cast<float>(i),
                    color.with_alpha(0.05f * strength));
}

// Enlarges the piece by a whole factor, as far as it fits.
void draw_piece(Canvas& canvas, const Picture& piece, Vec2 foot, float flash) {
    if (!piece) return;
    // A piece of 10 by 14 is doubled to 20 by 28. One larger than 30 would get the factor 0, which
    // is raised to 1.
    const Vec2 size = piece.size * std::max(std::floor(30 / std::max(piece.size.x, piece.size.y)), 1.0f);
    // The foot is the middle of the lower edge. Rounding keeps the piece on whole pixels.
    const Rect place{glm::round(foot - Vec2(size.x / 2, size.y)), size};
    canvas.draw(piece, place, Color(1 + 2 * flash, 1 + 2 * flash, 1 + 1.6f * flash));
}

// The marks of reached tiers shine, and the next one pulses.
void draw_marks(Canvas& canvas, const CraftScene& scene, Color color) {
    constexpr float gap = 8;
    for (int i = 0; i < scene.most; ++i) {
        // Centres the row: 5 marks lie at -16, -8, 0, 8 and 16 from the middle, and the 2 is half
        // the width of a mark.
        const Vec2 at(middle + gap * (static_cast<float>(i) - static_cast<float>(scene.most - 1) / 2) - 2,
                      CraftScene::size.y - 7);
        // Only the mark at index tier pulses, with an alpha from 0.17 to 0.77. When all tiers are
        // reached, no index matches.
        const float asks =
            i == scene.tier ? 0.35f + 0.3f * std::sin(4 * static_cast<float>(scene.time_s)) : 0;
        canvas.rect({at - 1.0f, {6, 6}}, theme::recess);
        canvas.rect({at, {4, 4}}, i < scene.tier ? color : color.with_alpha(0.12f + asks));
        if (i < scene.tier) canvas.dot(at, white, 2);
    }
}

// --- the forge ---

void draw_block(Canvas& canvas) {
    // The top lies at y 44, where draw_anvil puts the foot of the piece; the two have to move
    // together.
    constexpr Color light(0xa9b4b8), steel(0x59666f), shade(0x333d46);
    canvas.rect({{middle - 21, 44}, {42, 5}}, steel);
    canvas.rect({{middle - 28, 45}, {8, 2}}, steel);  // the horn
    canvas.rect({{middle - 28, 44}, {49, 1}}, light);
    canvas.rect({{middle - 9, 49}, {18, 4}}, shade);
    canvas.rect({{middle - 15, 53}, {30, 4}}, steel);
    canvas.rect({{middle - 15, 53}, {30, 1}}, light.with_alpha(0.5f));
}

// The hammer comes down and bounces.
void draw_hammer(Canvas& canvas, float age) {
    constexpr float gone_s = 0.42f;
    if (age > gone_s) return;
    // The head starts 25 pixels up, lands at 0.06 s and then rises more slowly. At 0.42 s it is 54
    // pixels up and outside the scene, so it can vanish unnoticed.
    const float above = age < lands_s ? 420 * (lands_s - age) : 150 * (age - lands_s);
    const Vec2 head(middle - 3, 17 - above);
    canvas.rect({head + Vec2(12, 4), {34, 3}}, Color(0x8a5a36));
    canvas.rect({head + Vec2(12, 4), {34, 1}}, Color(0xb98252));
    canvas.rect({head, {13, 11}}, Color(0x68757e));
    canvas.rect({head, {13, 2}}, Color(0xc4ced2));
    canvas.rect({head + Vec2(0, 9), {13, 2}}, Color(0x39434c));
}

void draw_sparks(Canvas& canvas, float age, int count) {
    constexpr float lasts = 0.8f, fall = 260;
    if (age > lasts) return;
    for (int i = 0; i < count; ++i) {
        // The added 50 and 90 give each spark separate random numbers for speed and lifetime. With
        // more than 40 sparks these ranges would overlap, and some sparks would share values.
        const float way = tau * (0.52f + 0.46f * scattered(i)), speed = 50 + 120 * scattered(i + 50);
        const float lives = lasts * (0.45f + 0.55f * scattered(i + 90)), left = 1 - age / lives;
        if (left <= 0) continue;
        const Vec2 at = Vec2(middle, 38) + age * speed * direction_at(way) + Vec2(0, 0.5f * fall * age * age);
        // A spark keeps its full opacity for the first half of its life and fades in the second.
        canvas.dot(at, white.mixed(coals, 1.4f * (1 - left)).with_alpha(std::min(2 * left, 1.0f)),
                   left > 0.5f ? 2 : 1);
    }
}

void draw_smoke(Canvas& canvas, float age) {
    constexpr float lasts = 1.4f;
    if (age > lasts) return;
    for (int i = 0; i < 12; ++i) {
        // Each puff runs 3% of the duration behind the one before it, so puff 10 is 0.42 s behind
        // puff 0.
        const float share = std::clamp(age / lasts - 0.03f * static_cast<float>(i), 0.0f, 1.0f);
        const Vec2 at(middle + 26 * (scattered(i) - 0.5f) + 5 * std::sin(5 * share + static_cast<float>(i)),
                      38 - 34 * share);
        canvas.disk(glm::round(at), std::round(3 + 6 * share), Color(0x8c939b, 0.55f * (1 - share)));
    }
}

// --- the ring ---

void draw_ring(Canvas& canvas, float time_s, float wide, Color color) {
    constexpr int dots = 44;
    for (int i = 0; i < dots; ++i) {
        const float way = tau * static_cast<float>(i) / dots;
        // Three bright waves travel around the ring, and the alpha of a dot swings between 5% and
        // 85% of the colour's own.
        const float shine = 0.45f + 0.4f * std::sin(3 * way - 2 * time_s);
        // The factor 0.32 flattens the circle, as if it were seen from the side.
        const Vec2 at = Vec2(middle, 50) + wide * Vec2(std::cos(way), 0.32f * std::sin(way));
        canvas.dot(at, color.with_alpha(color.a * shine), i % 4 == 0 ? 2 : 1);
    }
}

// The spirits circle the piece. When it is enchanted, they rush into it and come out again.
void draw_spirits(Canvas& canvas, const CraftScene& scene, float age) {
    constexpr int spirits = 7;
    for (int i = 0; i < spirits; ++i) {
        const float number = static_cast<float>(i);
        const float way = tau * number / spirits + 0.9f * static_cast<float>(scene.time_s);
        // The distance falls from 1 to 0 at 0.3 s and is back at 1 after 1.1 s, so it is one half
        // both at 0.15 s and at 0.7 s. Long after a press it stays at 1, which is the usual
        // circling.
        const float far = age < called_s ? 1 - age / called_s : std::min((age - called_s) / 0.8f, 1.0f);
        const Vec2 at = Vec2(middle, 27) +
                        far * Vec2(27 * std::cos(way), 13 * std::sin(way) + 4 * std::sin(2 * way + number));
        canvas.disk(glm::round(at), 2, spirit.with_alpha(0.25f));
        canvas.dot(at - 0.5f, white.mixed(spirit, 0.4f));
    }
}

void draw_binding(Canvas& canvas, float age) {
    constexpr float lasts = 0.9f;
    const float share = (age - called_s) / lasts;
    // Also covers the time before the spirits enter, when share is negative.
    if (share < 0 || share > 1) return;
    // The square makes the beam collapse quickly at first: its half width is 16 pixels at the
    // start, 6 halfway and 3 at the end.
    const float left = (1 - share) * (1 - share), half = std::round(3 + 13 * left);
    canvas.rect({{middle - half, 0}, {2 * half, 52}}, spirit.with_alpha(0.3f * left));
    canvas.rect({{middle - std::round(half / 2), 0}, {2 * std::round(half / 2), 52}},
                white.with_alpha(0.3f * left));
    // Starts at 24, the width of the resting ring, so that the wave seems to come out of it.
    draw_ring(canvas, 0, 24 + 26 * share, white.with_alpha(2 * left));
    for (int i = 0; i < 16; ++i)
        canvas.dot({middle + 34 * (scattered(i) - 0.5f), 50 - share * (20 + 50 * scattered(i + 30))},
                   white.mixed(spirit, scattered(i + 60)).with_alpha(std::min(2 * left, 1.0f)),
                   i % 3 == 0 ? 2 : 1);
}

void enter(Canvas& canvas, Vec2 at) {
    // The clip is given in the caller's coordinates, so it comes before the move.
    canvas.clip({at, CraftScene::size});
    canvas.transform(Transform::move(at));
}

}

void draw_anvil(Canvas& canvas, Vec2 at, const CraftScene& scene) {
    // The scope has to keep its name: it holds the saved state of the canvas until the drawing is
    // done.
    const auto scope = canvas.push();
    enter(canvas, at);
    const auto age = static_cast<float>(scene.worked_s);
    const float heat = afterglow(age, lands_s, 0.7f);
    const float breath = 1 + 0.15f * std::sin(2.3f * static_cast<float>(scene.time_s));
    draw_glow(canvas, coals, breath + (scene.failed ? 0 : 1.6f * heat));
    draw_block(canvas);
    // A failure shakes the piece by at most 2 pixels, less and less as the heat fades, and it
    // replaces the flash.
    const float shakes = scene.failed ? std::round(2 * heat * std::sin(70 * age)) : 0;
    draw_piece(canvas, scene.piece, {middle + shakes, 44}, scene.failed ? 0 : heat);
    draw_hammer(canvas, age);
    // draw_sparks expects an age counted from the landing and has no check for a negative one.
    if (age >= lands_s) draw_sparks(canvas, age - lands_s, scene.failed ? 6 : 34);
    if (scene.failed) draw_smoke(canvas, age - lands_s);
    draw_marks(canvas, scene, theme::gold);
}

void draw_spirit_ring(Canvas& canvas, Vec2 at, const CraftScene& scene) {
    const auto scope = canvas.push();
    enter(canvas, at);
    const auto time_s = static_cast<float>(scene.time_s), age = static_cast<float>(scene.worked_s);
    const float light = afterglow(age, called_s, 0.6f);
    draw_glow(canvas, spirit, 0.8f + 1.4f * light);
    draw_ring(canvas, time_s, 24, spirit);
    draw_binding(canvas, age);
    draw_piece(canvas, scene.piece, {middle, 42 + std::round(1.6f * std::sin(1.9f * time_s))}, light);
    // Drawn after the piece, so that the spirits pass in front of it.
    draw_spirits(canvas, scene, age);
}

}
