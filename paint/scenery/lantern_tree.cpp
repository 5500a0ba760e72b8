/*
 * Paints a cluster of two or three giant mushrooms that rise from one trunk. Each is laid down as
 * stalk, cap, hanging threads and spots, later parts over earlier ones. One random generator,
 * seeded from the variant, runs through them all, so an added or removed draw changes what is
 * painted after it.
 */
#include "paint/scenery/growing.hpp"
#include "paint/scenery/species.hpp"

#include <algorithm>

namespace qf::paint {

namespace {

// In the depths, mushrooms grow as tall as trees and light up the ground below them.
void lantern_cap(Painting& tree, Vec2 foot, Vec2 top, float wide, const Country& land, Rng& rng) {
    Vec2 middle = qf::lerp(foot, top, 0.5f) + Vec2(rng.range(-3.0f, 3.0f), 0);
    bough(tree, {foot, middle, wide * 0.17f, wide * 0.13f}, land.bark, 0.2f, 3);
    bough(tree, {middle, top, wide * 0.13f, wide * 0.16f}, land.bark, 0.6f, 4);
    float high = wide * 0.72f, hem = wide * 0.22f;
    for (int y = whole(-high); y <= hem; ++y)
        for (int x = whole(-wide); x <= wide; ++x) {
            float u = (x + 0.5f) / wide, v = y < 0 ? y / high : y / hem;
            if (u * u + v * v > 1) continue;
            int px = whole(top.x) + x, py = whole(top.y) + y;
            // The lower edge of the cap is an arc, so the gills climb at the sides: with wide 22
            // they start at y = 1 in the middle and at y = -3 where u is 0.9.
            bool gills = y > hem * (0.25f - 0.9f * u * u) - 1;
            if (gills) {
                bool fold = (x + 40) % 3 == 0;
                tree.shine(px, py, land.glow, 0.5f + 2.1f * (1 - std::abs(u)) - 0.7f * fold);
                continue;
            }
            Vec3 normal(u, v, std::sqrt(1 - std::min(1.0f, u * u + v * v)));
            float lit = glm::dot(unit(normal), flat_light) + 0.16f * noise(px / 5.0f, py / 3.0f, 12);
            tree.put(px, py, land.leaves, (0.28f + 0.66f * lit) * land.leaves.top(), normal);
        }
    for (int x = whole(-wide * 0.9f); x < wide * 0.9f;
         x += rng.range(2, 4)) {  // threads that hang from the rim
        float u = x / wide;
        // The thread starts on the lower rim. x stays within about 0.9 of the half width, which
        // keeps the root's argument positive.
        int from = whole(top.y + hem * std::sqrt(1 - u * u)), length = rng.range(1, whole(wide * 0.28f) + 1);
        for (int t = 0; t < length; ++t)
            tree.put(whole(top.x) + x, from + t, land.strands, 3.4f - 2.0f * t / length);
        if (length > 2) tree.shine(whole(top.x) + x, from + length, land.glow, 3);
    }
    for (int i = 0; i < whole(wide * 0.5f); ++i) {  // pale spots, smaller towards the rim
        float u = rng.range(-0.72f, 0.72f), v = rng.range(-0.8f, -0.2f);
        // Draws that land too near the rim are dropped, so the loop's count is an upper limit.
        if (u * u + v * v > 0.75f) continue;
        int x = whole(top.x + u * wide), y = whole(top.y + v * high);
        tree.shine(x, y, land.glow, 3), tree.shine(x + 1, y, land.glow, 2);
        if (std::abs(u) < 0.5f) tree.shine(x, y + 1, land.glow, 2), tree.shine(x + 1, y + 1, land.glow, 1);
    }
}

}

Painting lantern_tree(const Country& land, int variant) {
    Painting tree(72, 84, {36, 81});
    Rng rng(420 + variant * 31);
    trunk(tree, {4.0f, 10}, land.bark);
    float side = variant % 2 ? -1.0f : 1.0f;
    // Variant 0 gets both side mushrooms, 3 only the small one, 1 and 2 only this one. The large
    // one comes last so that it overlaps them.
    if (variant != 3)
        lantern_cap(tree, {side * 2, -10}, {side * rng.range(15.0f, 19.0f), rng.range(-36.0f, -28.0f)},
                    rng.range(10.0f, 13.0f), land, rng);
    if (variant % 3 == 0)
        lantern_cap(tree, {-side * 2, -9}, {-side * 17, rng.range(-26.0f, -20.0f)}, 8.5f, land, rng);
    lantern_cap(tree, {0, -8}, {-side * rng.range(0.0f, 5.0f), rng.range(-60.0f, -54.0f)},
                rng.range(21.0f, 25.0f), land, rng);
    tree.outline(Painting::Line::inside);
    footing(tree, 8, land.strands);
    return tree;
}

}
