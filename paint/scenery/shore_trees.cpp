#include "paint/scenery/growing.hpp"
#include "paint/scenery/species.hpp"

#include <algorithm>

namespace qf::paint {

// Only hanging strands: the back ones are dark, the front ones are lit where they bend over the crown.
Painting willow(const Country& land, int variant, Tips tips) {
    Painting tree(92, 76, {46, 73});
    Rng rng(700 + variant * 31);
    const Ramp& strands = land.strands;
    trunk(tree, {5.2f, 36}, land.bark);
    for (float side : {-1.0f, 1.0f})
        bough(tree, {{0, -32}, {side * 14, -46}, 2.4f, 1.4f}, land.bark, -1.3f - side * 0.3f, 2);
    Crown crown{{0, -48}, {30, 20}};
    float wide = 0.84f + 0.07f * (variant * 2 % 5), lift = variant % 3 * 2.5f, lean = variant % 2 ? 3 : -2;
    for (const Puff& back : {Puff{{-12, -48}, 13}, Puff{{12, -48}, 13}, Puff{{0, -53}, 14}})
        puff(tree, back, crown, strands, rng, -1.6f);
    for (int layer = 0; layer < 4; ++layer) {
        int count = 22 - layer * 3;
        for (int i = 0; i < count; ++i) {
            float u = qf::lerp(-1, 1, (i + rng.range(0.05f, 0.95f)) / count),
                  reach = qf::lerp(33, 20, layer / 3.0f);
            float x = u * reach * wide + lean,
                  top = -68 + lift + layer * 3.5f + 17 * u * u + rng.range(0.0f, 5.0f);
            float length = (layer < 2 ? 47.0f : 32.0f - layer * 3) * rng.range(0.62f, 1.0f) - 10 * u * u;
            float tone = rng.range(-0.5f, 0.5f) + layer * 0.55f - 1.5f;
            for (int t = 0; t < length; ++t) {
                float k = t / length;
                int px = whole(x + u * 7 * std::sqrt(std::min(1.0f, t / 14.0f))), py = whole(top + t);
                if (py > -7) break;
                float level =
                    (0.92f - 0.27f * u - 0.62f * k) * strands.top() + tone - ((t + i * 3) % 5 == 0) * 0.9f;
                int thick = k < 0.3f ? 3 : k < 0.8f ? 2 : 1;
                for (int q = 0; q < thick; ++q) {
                    Vec3 normal(u, k - 0.4f, 0.7f);
                    bool white = tips == Tips::snowy && k < 0.30f && layer > 1;
                    tree.put(px + q, py, white ? land.cover : strands,
                             white ? 4.6f - 1.4f * u - q * 0.6f : level - q * 0.55f, normal);
                }
                if (tips == Tips::shining && k > 0.8f && i % 2 == 0)
                    tree.shine(px, py, land.glow, 1 + (k - 0.8f) * 14);
            }
        }
    }
    finish_growth(tree);
    footing(tree, 10, land.leaves);
    return tree;
}

// The basin's willow is a palm: a ringed trunk and a burst of long leaves.
Painting palm(const Country& land, int variant) {
    Painting tree(84, 76, {42, 73});
    Rng rng(740 + variant * 37);
    trunk(tree, {3.6f, 8}, land.bark);
    float bow = (variant % 2 ? -1 : 1) * rng.range(4.0f, 11.0f), high = rng.range(44.0f, 50.0f);
    Vec2 top(0, 0);
    for (int t = 4; t < high; ++t) {
        float k = t / high, x = bow * k * k, half = qf::lerp(3.2f, 2.0f, k);
        for (int px = whole(x - half); px <= x + half; ++px) {
            float u = (px + 0.5f - x) / half;
            tree.put(px, -t, land.bark, 3.4f - 1.7f * u - (t % 4 == 0) * 1.3f, Vec3(u, 0, 0.7f));
        }
        top = {x, -static_cast<float>(t)};
    }
    struct Leaf {
        float angle, length;
        bool behind;
    };
    std::vector<Leaf> leaves;  // those behind the trunk first
    for (int i = 0; i < 5; ++i)
        leaves.push_back(
            {-pi * (0.12f + 0.19f * i + rng.range(-0.03f, 0.03f)), rng.range(24.0f, 29.0f), true});
    for (float angle : {-0.05f, -0.95f, 0.16f, -1.16f, -0.28f, -0.72f})
        leaves.push_back({pi * angle + rng.range(-0.08f, 0.08f), rng.range(27.0f, 33.0f), false});
    for (const Leaf& leaf : leaves) {
        Vec2 out = direction_at(leaf.angle), before = top;
        for (int t = 0; t < leaf.length; ++t) {
            float k = t / leaf.length;
            Vec2 at = top + out * static_cast<float>(t) * Vec2(1, 0.75f) + Vec2(0, 24 * k * k - 2);
            float fringe = 9 * std::sqrt(std::sin(pi * std::min(1.0f, 0.08f + 0.92f * k))),
                  light = leaf.behind ? 1.6f : 3.2f;
            bool gap = t % 4 == 3;  // between leaflets
            for (int q = 0; q < fringe * (gap ? 0.45f : 1.0f); ++q)
                tree.put(whole(at.x + out.x * q * 0.45f), whole(at.y) + q, land.leaves,
                         std::clamp(light - 0.9f * out.x - 1.4f * k - q * 0.28f, 0.0f, 6.0f),
                         Vec3(out.x, k - 0.5f, 0.7f));
            bough(tree, {before, at, 0.6f, 0.6f}, land.leaves,
                  (leaf.behind ? -0.4f : 1.2f - out.x) - k);  // its rib
            before = at;
        }
    }
    for (Vec2 nut : {Vec2{-2, 2}, Vec2{2, 3}, Vec2{0, 5}}) {
        int x = whole(top.x + nut.x), y = whole(top.y + nut.y);
        for (int j = 0; j < 3; ++j)
            for (int i = 0; i < 3; ++i) tree.put(x + i - 1, y + j, land.bark, 3.6f - i - j * 0.7f);
    }
    tree.tidy();
    tree.outline(Painting::Line::inside);
    footing(tree, 8, land.strands);
    return tree;
}

}
