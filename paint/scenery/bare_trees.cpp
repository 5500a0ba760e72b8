/*
 * Grows leafless trees: a recursive limb paints the wood and collects the tips of its twigs, and
 * these tips then carry whatever the biome asks for, such as moss, a few leaves or beads of light.
 * Heights are negative, since y runs downwards from the foot of the tree. Leaves and moss go on
 * before the outline, lights after it, so that it cannot darken them. The random numbers are
 * seeded from the variant alone, and each step draws from the same sequence, so a draw added early
 * changes everything after it.
 */
#include "paint/scenery/growing.hpp"
#include "paint/scenery/species.hpp"

#include <algorithm>

namespace qf::paint {

namespace {

// `at` is where the limb starts, and `forks` tells how many more generations of side limbs may
// grow from it.
struct Twig {
    Vec2 at;
    float angle, length, width;
    int forks;
};

// A limb that bends towards the sky and grows thinner ones to alternating sides. Adds the tips of its twigs
// to `ends`.
void grow(Painting& into, Twig twig, const Ramp& wood, Rng& rng, std::vector<Vec2>& ends) {
    float side = rng.chance(0.5) ? 1 : -1;
    for (int i = 0; i < 3; ++i, side = -side) {
        Vec2 next = twig.at + direction_at(twig.angle) * twig.length * Vec2(1, 0.92f);
        float narrower = std::max(0.4f, twig.width * 0.74f);
        // The main limb, with 3 forks, gets no side limb at its first joint; thinner ones get one
        // at all three. Called with 3, this makes 1 + 2 + 6 + 18 = 27 limbs, and as many tips in
        // `ends`.
        if (twig.forks && (i || twig.forks < 3))
            grow(into,
                 {twig.at, twig.angle + side * rng.range(0.7f, 1.05f), twig.length * rng.range(0.78f, 1.0f),
                  twig.width * 0.74f, twig.forks - 1},
                 wood, rng, ends);
        // Painted after the side limb, so that it covers the place where that one starts.
        bough(into, {twig.at, next, twig.width, narrower}, wood, twig.forks == 0 ? -0.6f : 0.0f, twig.forks);
        twig.at = next, twig.width = narrower, twig.length *= 0.82f;
        // Each joint turns 22 percent of the way towards straight up: a level limb, at angle 0,
        // turns by about -0.35 before the random part.
        twig.angle = qf::lerp(twig.angle, -pi / 2, 0.22f) + rng.range(-0.3f, 0.3f);
    }
    ends.push_back(twig.at);
}

void hang_moss(Painting& tree, const std::vector<Vec2>& ends, const Ramp& moss, Rng& rng) {
    for (const Vec2& end : ends) {
        if (!rng.chance(0.8)) continue;
        int length = rng.range(5, 15);
        // Three columns, of which the outer two are 3 pixels shorter. The strand stops above y =
        // -12, so it keeps clear of the ground.
        for (int i = -1; i <= 1; ++i)
            for (int t = 0; t < length - 3 * std::abs(i); ++t)
                if (int y = whole(end.y) + t; y < -12)
                    tree.put(whole(end.x) + i, y, moss, 4.4f - 3.4f * t / length - i * 0.8f);
    }
}

// Light that shines through cracks in the wood: embers in charred bark, or the glow of lightning.
void crack(Painting& tree, const Ramp& glow, Rng& rng, int cracks, int low, int high) {
    for (int i = 0; i < cracks; ++i) {
        int x = rng.range(-3, 3), y = -rng.range(low, low + 8);
        for (int t = 0; t < high - low; ++t, --y) {
            if (rng.chance(0.45)) x += rng.range(-1, 1);
            // Only this step is skipped: the walk goes on upwards, so a crack can continue beyond
            // a gap in the wood.
            if (!tree.solid(x, y) || !tree.solid(x - 1, y)) continue;
            tree.shine(x, y, glow, t % 7 == 3 ? 4.0f : 2.4f + rng.range(0.0f, 1.2f));
        }
    }
}

}

Painting bare_tree(Biome biome, int variant) {
    const Country& land = country(biome);
    Painting tree(84, 72, {42, 69});
    Rng rng(500 + variant * 29);
    trunk(tree, {4.6f, 14}, land.dead_wood);
    std::vector<Vec2> ends;
    grow(tree, {{0, -10}, -pi / 2 + rng.range(-0.3f, 0.3f), 15.5f, 3.4f, 3}, land.dead_wood, rng, ends);
    if (biome == Biome::gloamfen) hang_moss(tree, ends, land.strands, rng);
    if (biome == Biome::veilbone_temple || biome == Biome::duduzivor_keep || biome == Biome::eclipse_cliffs)
        for (const Vec2& end : ends)  // the last leaves
            if (rng.chance(biome == Biome::veilbone_temple ? 0.85 : 0.35))
                puff(tree, {end, rng.range(2.4f, 4.2f), 0.7f}, {end, {7, 5}}, land.leaves, rng, 0.6f);
    tree.outline(Painting::Line::inside);
    if (biome == Biome::cinderwastes) crack(tree, land.glow, rng, 2, 8, 26);
    if (biome == Biome::thunderbreak_ridge) crack(tree, land.glow, rng, 2, 8, 46);
    if (biome == Biome::saltglass_basin || biome == Biome::hollow_star_expanse ||
        biome == Biome::cinderwastes)
        for (const Vec2& end : ends) {  // beads of glass, stars, sparks
            int x = whole(end.x), y = whole(end.y);
            if (!rng.chance(biome == Biome::cinderwastes ? 0.22 : 0.4)) continue;
            tree.shine(x, y, land.glow, 3), tree.shine(x, y + 1, land.glow, 1);
            if (biome == Biome::saltglass_basin)
                tree.shine(x - 1, y, land.glow, 2), tree.shine(x + 1, y, land.glow, 2),
                    tree.shine(x, y - 1, land.glow, 3);
        }
    footing(tree, 9, land.leaves);
    return tree;
}

}
