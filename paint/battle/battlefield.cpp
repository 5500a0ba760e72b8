/*
 * Paints the whole field as one picture, starting with the ground pixel by pixel and then adding
 * stones, camps and woods. The order matters: shadows change what is already there, and later
 * things cover earlier ones. Road and mound are distance functions in which 1 is the edge, so
 * other steps can ask how far a point lies from the same shapes. The random draws come from fixed
 * seeds, so each call gives the same picture, and halves cut from separate calls fit together.
 */
#include "paint/battle/battlefield.hpp"

#include "paint/toolbox/growth.hpp"
#include "paint/toolbox/noise.hpp"
#include "paint/toolbox/ramps.hpp"

namespace qf::paint {

namespace {

constexpr Vec2i size{1280, 484};
const Vec2 middle = Vec2(size) / 2.0f;

// Blot is the size of a patch in pixels. The call is qualified because this function hides the
// outer one of the same name.
float noise(Vec2 at, float blot, int seed) { return paint::noise(at.x / blot, at.y / blot, seed); }

// --- the ground ---

float road(Vec2 at) {  // how far from its middle, in half widths
    // The noise is read at y 0, so the middle line depends on x alone and winds without breaking
    // up.
    const float y = middle.y + 26 * std::sin(at.x / 190 + 0.6f) + 7 * noise({at.x, 0}, 46, 3);
    return std::abs(at.y - y) / (8 + 2 * noise(at, 30, 4));
}

float mound(Vec2 at) { return glm::length((at - middle) / Vec2(62, 46)) + 0.12f * noise(at, 15, 5); }

// Meadows mown in strips, on which hay dries.
float mown(Vec2 at) {
    const bool meadow = noise(at, 210, 11) + 0.15f * noise(at, 34, 12) > 0.16f;
    // Lightens or darkens by up to 0.45 in strips that repeat about every 19 rows; the share of x
    // slants them.
    return meadow ? 0.45f * std::sin((at.y + 0.32f * at.x) / 3.1f) : 0;
}

void ground(Painting& into) {
    for (int y = 0; y < size.y; ++y)
        for (int x = 0; x < size.x; ++x) {
            const Vec2 at(x, y);
            // Halving x gives two neighbouring pixels the same tuft, so the marks are wider than
            // high.
            const float speck = random3(x, y, 1), tuft = random3(x / 2, y, 2);
            const float dry = noise(at, 150, 7) + 0.5f * noise(at, 40, 8) + 0.5f * (speck - 0.5f);
            float level =
                2.9f + 0.6f * noise(at, 95, 9) + 0.4f * noise(at, 22, 10) + 0.9f * (tuft - 0.5f) + mown(at);
            const Ramp* ramp = dry > 0.05f ? &ramps::willow : dry > -0.4f ? &ramps::fern : &ramps::moss;
            if (dry > 0.05f) level += 0.7f;
            const float off_road = road(at) + 0.5f * (speck - 0.5f), up = mound(at) + 0.16f * (speck - 0.5f);
            // Bare earth covers the road and the inner part of the mound; the rest of the mound,
            // up to 1, keeps its plants and is shaded as a slope.
            if (off_road < 1 || up < 0.45f) {
                ramp = &ramps::bark;
                level = 3.2f + 0.5f * noise(at, 9, 13) + 0.8f * (tuft - 0.5f) -
                        (off_road > 0.75f && up > 0.4f ? 0.8f : 0);
            } else if (up < 1) {
                const Vec2 away = (at - middle) / Vec2(62, 46);
                // Light falls from the upper left: at {-0.5, -0.5} the level changes by 0.63 +
                // 0.25, on the opposite side by -0.63 + 0.25.
                level += 0.9f * glm::dot(away, Vec2(-0.7f, -0.7f)) + 0.25f;  // its lit side
            }
            into.put(x, y, *ramp, level);
        }
}

// --- things on the ground ---

void shadow(Painting& into, Vec2 foot, Vec2 reach) {
    // The oval leans, as each row is pushed sideways by half its number: row 4 by 2 to the right,
    // row -4 by 2 to the left.
    for (int y = -static_cast<int>(reach.y); y <= static_cast<int>(reach.y); ++y)
        for (int x = -static_cast<int>(reach.x); x <= static_cast<int>(reach.x); ++x)
            if (glm::length(Vec2(x, y) / reach) < 1)
                into.shift(static_cast<int>(foot.x) + x + y / 2, static_cast<int>(foot.y) + y, -1);
}

void tree(Painting& into, Vec2 foot, float radius, const Ramp& leaves, Rng& rng) {
    shadow(into, foot + Vec2(radius * 0.9f, 1), {radius * 1.5f, radius * 0.55f});
    const Vec2 center = foot - Vec2(0, radius * 1.1f);
    bough(into, {foot, center, 1.4f, 1}, ramps::bark);
    const Crown crown{center, Vec2(radius * 1.1f, radius)};
    for (int i = 0; i < 4; ++i)
        puff(into, {center + rng.direction() * radius * 0.42f, radius * 0.62f}, crown, leaves, rng, 0, 1.5f);
    puff(into, {center - Vec2(radius * 0.15f, radius * 0.25f), radius * 0.6f}, crown, leaves, rng, 0.4f,
         1.5f);
}

void woods(Painting& into) {
    Rng rng(411);
    struct Planted {
        Vec2 foot;
        float radius;
        int kind;
    };
    std::vector<Planted> trees;
    for (float x = 6; x < static_cast<float>(size.x); x += rng.range(9.0f, 26.0f)) {
        const float dense = noise({x, 0}, 120, 21);
        if (dense > -0.35f)
            trees.push_back(
                {{x, rng.range(8.0f, 22.0f + 8 * dense)}, rng.range(9.0f, 15.0f), rng.range(0, 5)});
        if (noise({x, 50}, 140, 22) > -0.1f)
            trees.push_back({{x, static_cast<float>(size.y) - rng.range(-3.0f, 9.0f)},
                             rng.range(10.0f, 15.0f),
                             rng.range(0, 5)});
    }
    // Sorted by foot, so trees further down the picture are painted over those behind.
    std::ranges::sort(trees, {}, [](const Planted& tree) { return tree.foot.y; });
    const std::array<const Ramp*, 6> leaves{&ramps::oak,    &ramps::oak,  &ramps::fir,
                                            &ramps::willow, &ramps::moss, &ramps::rose};
    for (const Planted& one : trees)
        tree(into, one.foot, one.radius, *leaves[static_cast<std::size_t>(one.kind)], rng);
}

// A round tent with a pointed roof, its door towards the viewer.
void tent(Painting& into, Vec2i foot, int half, const Ramp& cloth, const Ramp& trim) {
    shadow(into, Vec2(foot) + Vec2(static_cast<float>(half), -2), {static_cast<float>(half) * 1.7f, 5});
    const int wall = half * 2 / 3, roof = half + 3;
    for (int x = -half; x <= half; ++x) {
        const float round = static_cast<float>(x) / static_cast<float>(half);
        // Brightest between -0.5 and -0.3, left of the middle; the right edge falls to about 1.3,
        // the left one just to 3.85.
        const float level = 4.2f - 2.2f * std::max(round + 0.3f, 0.0f) - 0.7f * std::max(-round - 0.5f, 0.0f);
        const int bulge = static_cast<int>(2 * (1 - round * round));
        for (int y = 0; y < wall; ++y) into.put(foot.x + x, foot.y - y + bulge - 2, cloth, level - 0.8f);
        const int high = static_cast<int>(static_cast<float>(roof) * (1 - std::abs(round)));
        // Adding 40 keeps the number positive. Division rounds towards zero, so without it the
        // stripe around x 0 would be five pixels wide instead of three.
        for (int y = 0; y <= high; ++y)
            into.put(foot.x + x, foot.y - wall - y + bulge - 2, (x + 40) / 3 % 2 ? cloth : trim, level);
    }
    for (int y = 0; y < wall; ++y)
        for (int x = -1; x <= 1; ++x) into.put(foot.x + x, foot.y - y, ramps::shade, 1);
    for (int y = 0; y < 5; ++y) into.put(foot.x, foot.y - wall - roof - y, ramps::wood, 3);
    for (int x = 1; x < 5; ++x)
        into.put(foot.x + x, foot.y - wall - roof - 4 + x / 3, trim, 4),
            into.put(foot.x + x, foot.y - wall - roof - 3, trim, 3);
}

void fire(Painting& into, Vec2i foot) {
    shadow(into, foot, {5, 3});
    for (int x = -3; x <= 3; ++x) into.put(foot.x + x, foot.y, ramps::bark, 1);
    for (int y = 0; y < 5; ++y)
        for (int x = -2 + y / 2; x <= 2 - y / 2; ++x)
            into.put(foot.x + x, foot.y - 1 - y, ramps::flame, 4.5f - static_cast<float>(y) * 0.7f);
}

void camp(Painting& into, bool ours) {
    Rng rng(ours ? 51 : 77);
    const Ramp &cloth = ours ? ramps::linen : ramps::dark_crimson, &trim = ours ? ramps::teal : ramps::ember;
    std::vector<Vec2i> feet;
    // Tries are limited, so a crowded camp may get fewer than 24 places, but the loop ends.
    for (int i = 0; i < 400 && feet.size() < 24; ++i) {
        const Vec2i foot(rng.range(16, 148), rng.range(64, size.y - 34));
        if (std::abs(road(foot)) < 3 || std::ranges::any_of(feet, [&](Vec2i other) {
                return glm::length(Vec2(other - foot) / Vec2(27, 24)) < 1;
            }))
            continue;
        feet.push_back(foot);
    }
    std::ranges::sort(feet, {}, &Vec2i::y);
    for (std::size_t i = 0; i < feet.size(); ++i) {
        // Places are found on the left side and mirrored for the other army.
        const Vec2i foot(ours ? feet[i].x : size.x - feet[i].x, feet[i].y);
        // Places 3, 8, 13 and so on get a fire, the others a tent.
        i % 5 == 3 ? fire(into, foot) : tent(into, foot, rng.range(8, 12), cloth, trim);
    }
}

void stones(Painting& into) {
    Rng rng(9);
    for (int i = 0; i < 150; ++i) {
        const Vec2i at(rng.range(10, size.x - 10), rng.range(40, size.y - 30));
        const int wide = rng.range(1, 4);
        into.shift(at.x + wide, at.y + 1, -1);
        for (int x = 0; x < wide; ++x)
            into.put(at.x + x, at.y, ramps::field_stone, 3),
                into.put(at.x + x, at.y - 1, ramps::field_stone, x ? 4 : 5);
    }
    constexpr int ring = 18;  // around the mound
    for (int i = 0; i < ring; ++i) {
        // The ring stands just inside the rim of the mound, which is 62 by 46; 18 stones are 20
        // degrees apart before the stretch.
        const Vec2i at(middle + direction_at(tau * static_cast<float>(i) / ring) * Vec2(57, 43));
        for (int y = 0; y < 4; ++y)
            for (int x = 0; x < 3; ++x)
                into.put(at.x + x, at.y - y, ramps::field_stone, 2 + y * 0.8f - x * 0.8f);
        into.shift(at.x + 3, at.y, -2), into.shift(at.x + 4, at.y + 1, -1);
    }
}

}

Image battlefield() {
    Painting into(size.x, size.y);
    ground(into);
    stones(into);
    for (bool ours : {true, false}) camp(into, ours);
    woods(into);
    return into.finish("", 1).colors;
}

}
