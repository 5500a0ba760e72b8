/*
 * Builds three kinds of leafy tree from the same parts: a trunk, boughs, then rounded puffs of
 * leaves, then finish_growth and the footing. The boughs are painted before the leaves that hide
 * their ends, and lights or petals are sprinkled after finish_growth so that they stay as they
 * were put. What differs is how the puffs are placed and in which order they cover each other.
 * Each tree seeds its own random numbers from the variant, so the order of the draws shapes the
 * result.
 */
#include "paint/scenery/growing.hpp"
#include "paint/scenery/species.hpp"

#include <algorithm>

namespace qf::paint {

namespace {

// Takes its own copy of the puffs, since it sorts them. Those that reach lower are painted later
// and cover the higher ones; the radius counts too, so a puff at -48 with radius 4 (-46.4) comes
// before one at -50 with radius 10 (-46).
void paint_puffs(Painting& into, std::vector<Puff> puffs, const Crown& crown, const Ramp& leaves, Rng& rng,
                 float lighter = 0) {
    std::stable_sort(puffs.begin(), puffs.end(), [](const Puff& a, const Puff& b) {
        return a.center.y + a.radius * 0.4f < b.center.y + b.radius * 0.4f;
    });
    for (const Puff& each : puffs) puff(into, each, crown, leaves, rng, lighter);
}

// Adds points of light to what is already painted: blossoms, sparks, dew.
void sprinkle(Painting& into, Rng& rng, int count, Vec2 from, Vec2 to, const Ramp& color, bool shining) {
    for (int i = 0; i < count; ++i) {
        int x = whole(rng.range(from.x, to.x)), y = whole(rng.range(from.y, to.y));
        // Points on gaps or close to the edge are dropped and not tried again, so `count` is an
        // upper limit.
        if (!into.solid(x, y) || !into.solid(x - 1, y - 1) || !into.solid(x + 2, y + 2)) continue;
        auto dot = [&](int dx, int dy, float level) {
            shining ? into.shine(x + dx, y + dy, color, level) : into.put(x + dx, y + dy, color, level);
        };
        dot(0, 0, static_cast<float>(color.top()));
        dot(1, 0, static_cast<float>(color.top() - 1));
        dot(0, 1, static_cast<float>(color.top() - 1));
        if (i % 3 == 0) dot(1, 1, static_cast<float>(color.top() - 2));
    }
}

}

// Every bough ends in one large puff with a small one beside it.
Painting oak(const Country& land, int variant) {
    Painting tree(84, 76, {42, 73});
    Rng rng(100 + variant * 17);
    trunk(tree, {5.2f, 30}, land.bark);
    Crown crown{{rng.range(-4.0f, 4.0f), rng.range(-43.0f, -40.0f)},
                {rng.range(28.0f, 33.0f), rng.range(21.0f, 24.0f)}};
    std::vector<Puff> puffs;
    int boughs = 7 + variant % 3;
    float turn = rng.range(0.0f, tau);
    for (int i = 0; i < boughs; ++i) {
        // The random part is at most 0.22 of the space between boughs, so two neighbours keep at
        // least 0.56 of it and never change places.
        float angle = turn + tau * (i + rng.range(-0.22f, 0.22f)) / boughs, out = rng.range(0.58f, 0.70f);
        Vec2 at = crown.center + direction_at(angle) * crown.radius * out;
        float radius = rng.range(9.5f, 12.5f);
        // Only puffs level with the centre or lower, with 4 pixels to spare, get a visible bough.
        // It stops short of the puff's middle sideways, so its end vanishes in the leaves.
        if (at.y > crown.center.y - 4)
            bough(tree, {{0, -22}, {at.x * 0.8f, at.y + 2}, 2.2f, 1.1f}, land.bark, -0.8f, i);
        puffs.push_back({at, radius});
        Vec2 aside = direction_at(angle + rng.range(-0.5f, 0.5f)) * radius * Vec2(0.75f, 0.6f);
        puffs.push_back({at + aside, radius * rng.range(0.45f, 0.6f)});
    }
    // The ring of puffs lies at more than half the crown's radius, so these two fill the hole in
    // the middle.
    puffs.push_back({crown.center + Vec2(-4, -5), 13});
    puffs.push_back({crown.center + Vec2(5, 5), 12});
    // Variant 3 has the rare colours only where the country defines them, and otherwise looks like
    // the rest.
    bool rare = variant == 3 && land.rare_leaves;
    paint_puffs(tree, puffs, crown, rare ? land.rare_leaves : land.leaves, rng);
    finish_growth(tree);
    if (variant == 2)
        sprinkle(tree, rng, 26, crown.center - Vec2(26, 20), crown.center + Vec2(22, 14), land.petals, false);
    footing(tree, 10, land.leaves);
    return tree;
}

// Flat roofs of leaves, one above the other, on a forked trunk: a tree of windy places.
Painting umbrella(const Country& land, int variant) {
    Painting tree(88, 74, {44, 71});
    Rng rng(130 + variant * 23);
    trunk(tree, {4.4f, 22}, land.bark);
    float side = variant % 2 ? -1.0f : 1.0f;
    struct Roof {
        Vec2 at;
        float wide;
    };
    // From the lowest to the highest, and the random shifts are too small to change that order.
    // Each roof is painted over the one below it.
    std::vector<Roof> roofs{{{side * 17, -38 + rng.range(-2.0f, 2.0f)}, 17 + rng.range(-2.0f, 3.0f)},
                            {{-side * 16, -46 + rng.range(-3.0f, 2.0f)}, 18 + rng.range(-2.0f, 3.0f)},
                            {{side * 3, -59 + rng.range(-2.0f, 2.0f)}, 21 + rng.range(-3.0f, 4.0f)}};
    if (variant == 4) roofs.erase(roofs.begin());
    // All the boughs come before any leaves, so no bough crosses a roof that is already painted.
    for (const Roof& roof : roofs) {
        Vec2 knee(roof.at.x * 0.35f, -25);
        bough(tree, {{0, -18}, knee, 2.8f, 2.2f}, land.bark, -0.3f, 4);
        bough(tree, {knee, roof.at + Vec2(0, 5), 2.2f, 1.0f}, land.bark, -0.3f, 5);
    }
    for (const Roof& roof : roofs) {
        Crown crown{roof.at, {roof.wide * 1.2f, 11}};
        std::vector<Puff> puffs;
        for (int i = 0; i < 5; ++i) {
            // Runs from -1 to 1 in steps of a half. The outer puffs sit 2.4 pixels lower and are
            // smaller, 0.40 of the roof's width against 0.52 in the middle, which gives the roof
            // its gentle arch.
            float out = (i - 2) / 2.0f;
            puffs.push_back(
                {roof.at + Vec2(out * roof.wide * 0.68f, 2.4f * out * out + rng.range(-1.0f, 1.0f)),
                 roof.wide * (0.52f - 0.12f * std::abs(out)), 0.52f});
        }
        paint_puffs(tree, puffs, crown, land.leaves, rng, 0.2f);
    }
    finish_growth(tree);
    footing(tree, 9, land.needles);
    return tree;
}

// Clouds of leaves that hardly touch their dark, winding trunk; each holds a few small stars.
Painting star_tree(const Country& land, int variant) {
    Painting tree(84, 76, {42, 73});
    Rng rng(160 + variant * 29);
    trunk(tree, {4.2f, 16}, land.bark);
    float side = variant % 2 ? -1.0f : 1.0f;
    std::vector<Puff> clouds;
    Vec2 at(0, -14);
    for (int i = 0; i < 4; ++i) {
        // The trunk swings from side to side and climbs 10.5 each time, from -14 to -56. Every
        // piece starts as wide as the last one ended, 2.8 after the first, so the joints don't
        // show.
        Vec2 next = at + Vec2(side * (i % 2 ? 5.5f : -5.0f) + rng.range(-1.5f, 1.5f), -10.5f);
        bough(tree, {at, next, 3.4f - i * 0.6f, 2.8f - i * 0.6f}, land.bark, 0, i);
        for (float way : {-1.0f, 1.0f}) {
            // The lowest knee has a single bough, on the side it leans to. That leaves seven
            // clouds on boughs, and the one at the top makes eight.
            if (i == 0 && way == side) continue;
            Vec2 end = next + Vec2(way * rng.range(13.0f, 21.0f) * (1 - i * 0.13f), rng.range(-8.0f, -2.0f));
            bough(tree, {next, end, 1.7f - i * 0.2f, 0.8f}, land.bark, -0.4f, i);
            clouds.push_back({end, rng.range(8.0f, 11.5f) - i * 0.7f, 0.68f});
        }
        at = next;
    }
    clouds.push_back({at + Vec2(0, -3), 12.5f, 0.7f});
    // The lower clouds come first here, the reverse of paint_puffs, so each higher cloud overlaps
    // the ones below.
    std::sort(clouds.begin(), clouds.end(),
              [](const Puff& a, const Puff& b) { return a.center.y > b.center.y; });
    for (const Puff& cloud : clouds) {
        Crown crown{cloud.center, {cloud.radius * 1.1f, cloud.radius * 0.8f}};
        puff(tree, cloud, crown, land.leaves, rng, 0.1f);
        // A smaller, lighter puff near the top of each cloud serves as its lit side.
        puff(tree,
             {cloud.center + Vec2(rng.range(-5.0f, 5.0f), -cloud.radius * 0.4f), cloud.radius * 0.6f, 0.7f},
             crown, land.leaves, rng, 0.5f);
    }
    finish_growth(tree);
    sprinkle(tree, rng, 22, {-36, -66}, {32, -18}, land.glow, true);
    footing(tree, 9, land.needles);
    return tree;
}

}
