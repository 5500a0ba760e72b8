/*
 * Paints foliage and branches pixel by pixel, giving each pixel a level on a color ramp and a
 * normal. A puff first scatters jittered leaves over a grid and keeps them in a list, then paints
 * a ball as backing, and last stamps the leaves from dark to bright. A bough visits the pixels of
 * its bounding box and keeps those close enough to a tapering line. The leaves take their
 * randomness from the caller's generator, so the order of the draws shapes the result.
 */
#include "paint/toolbox/growth.hpp"

#include "paint/toolbox/noise.hpp"

#include <array>

namespace qf::paint {

namespace {

// Leaves of 3 x 3 pixels, one bit each.
constexpr std::array<unsigned, 6> leaf_shapes = {0b010'111'010, 0b110'111'000, 0b011'110'000,
                                                 0b110'011'000, 0b010'110'000, 0b111'010'000};

// Kept in a list because leaves are sorted by `lit` before painting. `place` is the middle pixel
// of the 3 x 3 shape.
struct Leaf {
    float lit;
    Vec2i place;
    unsigned shape;
    Vec3 normal;
};

// Rounds down below zero too, where a plain cast would round toward zero: -0.5 becomes -1.
int whole(float value) { return static_cast<int>(std::floor(value)); }

// The max keeps pow from a negative base, which would give NaN. With a top level of 4, a `lit` of
// 0.27 becomes 0.5 to the power 1.15, times 4.7, which is about 2.1. `lighter` is added before the
// clamp, so the level stays on the ramp.
float level_of(float lit, const Ramp& ramp, float lighter) {
    float level =
        std::pow(std::max(0.0f, (lit + 0.42f) / 1.38f), 1.15f) * (static_cast<float>(ramp.top()) + 0.7f);
    return std::clamp(level + lighter, 0.0f, static_cast<float>(ramp.top()));
}

// Paints the puff as a plain ball behind its leaves, so that the ground doesn't show between them.
void body(Painting& into, const Puff& puff, const Ramp& ramp, float lighter) {
    Vec2 radius(puff.radius, puff.radius * puff.flat);
    for (int y = whole(puff.center.y - radius.y); static_cast<float>(y) <= puff.center.y + radius.y; ++y)
        for (int x = whole(puff.center.x - radius.x); static_cast<float>(x) <= puff.center.x + radius.x;
             ++x) {
            // The ball has 84% of the radius, which leaves the rim to the leaves. `out` is a
            // squared distance, 1 at the ball's edge.
            Vec2 at = (Vec2(x, y) + 0.5f - puff.center) / (radius * 0.84f);
            float out = glm::dot(at, at);
            if (out >= 1) continue;
            float lit = 0.74f * glm::dot(Vec3(at, std::sqrt(1 - out)), flat_light) - 0.1f;
            into.put(x, y, ramp, level_of(lit, ramp, lighter), Vec3(at, 0.6f));
        }
}

}

// `spacing` must be above zero, since both loops advance by it. Skipped leaves draw fewer random
// numbers than kept ones, so a change to the rim also changes what later calls get from `rng`.
void puff(Painting& into, const Puff& puff, const Crown& crown, const Ramp& ramp, Rng& rng, float lighter,
          float spacing) {
    std::vector<Leaf> leaves;
    Vec2 radius(puff.radius, puff.radius * puff.flat);
    for (float gy = -radius.y; gy <= radius.y; gy += spacing)
        for (float gx = -radius.x; gx <= radius.x; gx += spacing) {
            float dx = gx + rng.range(-0.9f, 0.9f), dy = gy + rng.range(-0.9f, 0.9f);
            Vec2 place = puff.center + Vec2(dx, dy), at = Vec2(dx, dy) / radius;
            float out = glm::dot(at, at);
            if (out > 1 + 0.22f * noise(place.x / 2.4f, place.y / 2.4f, 78)) continue;  // a frayed rim
            // The frayed rim lets `out` exceed 1, where the root would be of a negative number.
            Vec3 ball(at, std::sqrt(std::max(0.0f, 1 - out)));
            Vec2 in_crown = (place - crown.center) / crown.radius;
            // Light on the puff's own ball, less a shade that grows across the whole crown, so
            // that its puffs look like one body. At (1, 1) in the crown the shade takes off about
            // 0.36.
            float lit = 0.74f * glm::dot(ball, flat_light) -
                        0.34f * (0.45f * in_crown.x + 0.62f * in_crown.y) +
                        0.17f * noise(place.x / 4.2f, place.y / 3.2f, 77) + rng.range(-0.08f, 0.08f);
            Vec3 normal(0.6f * (at + in_crown), 0.6f);
            leaves.push_back(
                {lit, {whole(place.x), whole(place.y)}, static_cast<unsigned>(rng.range(0, 5)), normal});
        }
    body(into, puff, ramp, lighter);
    // Brighter leaves are put last. The stable sort keeps equal ones in grid order, so the result
    // is repeatable.
    std::stable_sort(leaves.begin(), leaves.end(),
                     [](const Leaf& a, const Leaf& b) { return a.lit < b.lit; });
    // The highest of the nine bits is the offset (-1, -1). For example, i = 5 reads bit 3 and
    // paints at (1, 0).
    for (const Leaf& leaf : leaves)
        for (int i = 0; i < 9; ++i)
            if (leaf_shapes[leaf.shape] >> (8 - i) & 1)
                into.put(leaf.place.x + i % 3 - 1, leaf.place.y + i / 3 - 1, ramp,
                         level_of(leaf.lit, ramp, lighter), leaf.normal);
}

void bough(Painting& into, const Bough& bough, const Ramp& bark, float lighter, int seed) {
    Vec2 along = bough.to - bough.from;
    // The minimum avoids a division by zero when both ends coincide, and the bough becomes a dot.
    float length = std::max(0.5f, glm::length(along)),
          margin = std::max(bough.width_from, bough.width_to) + 1;
    Vec2 from = glm::min(bough.from, bough.to) - margin, to = glm::max(bough.from, bough.to) + margin;
    for (int y = whole(from.y); static_cast<float>(y) <= to.y; ++y)
        for (int x = whole(from.x); static_cast<float>(x) <= to.x; ++x) {
            Vec2 at = Vec2(x, y) + 0.5f - bough.from;
            float t = saturate(glm::dot(at, along) / (length * length)),
                  width = qf::lerp(bough.width_from, bough.width_to, t);
            Vec2 out = at - along * t;
            // `out` leads from the nearest point of the line to the pixel's center. A limit just
            // over half a pixel keeps thinner twigs from breaking up.
            if (glm::length(out) > std::max(width, 0.52f)) continue;
            Vec3 normal = unit(Vec3(out / std::max(width, 0.6f), 0.5f));
            float lit = width < 0.9f ? 0.15f : glm::dot(normal, flat_light);
            // The signed distance from the line, so both sides get different bark. The noise
            // changes five times slower along the bough than across it, which makes long streaks.
            float across = (at.x * along.y - at.y * along.x) / length;
            if (width > 1.6f)
                lit += 0.26f *
                       noise(across * 0.8f + static_cast<float>(seed) * 7.3f, t * length * 0.16f, 31 + seed);
            into.put(x, y, bark, (lit + 0.55f) / 1.35f * (static_cast<float>(bark.top()) + 0.4f) + lighter,
                     normal);
        }
}

}
