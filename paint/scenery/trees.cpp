#include "paint/scenery/trees.hpp"

#include "paint/scenery/growing.hpp"

#include <algorithm>

namespace qf::paint {

namespace {

void paint_puffs(Painting& into, std::vector<Puff> puffs, const Crown& crown, const Ramp& leaves, Rng& rng,
                 float lighter = 0) {
    std::stable_sort(puffs.begin(), puffs.end(), [](const Puff& a, const Puff& b) {
        return a.center.y + a.radius * 0.4f < b.center.y + b.radius * 0.4f;
    });
    for (const Puff& each : puffs) puff(into, each, crown, leaves, rng, lighter);
}

// Points of light among what is painted there already: blossoms, sparks, dew.
void sprinkle(Painting& into, Rng& rng, int count, Vec2 from, Vec2 to, const Ramp& color, bool shining) {
    for (int i = 0; i < count; ++i) {
        int x = whole(rng.range(from.x, to.x)), y = whole(rng.range(from.y, to.y));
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

// --- broad trees ---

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
        float angle = turn + tau * (i + rng.range(-0.22f, 0.22f)) / boughs, out = rng.range(0.58f, 0.70f);
        Vec2 at = crown.center + direction_at(angle) * crown.radius * out;
        float radius = rng.range(9.5f, 12.5f);
        if (at.y > crown.center.y - 4)
            bough(tree, {{0, -22}, {at.x * 0.8f, at.y + 2}, 2.2f, 1.1f}, land.bark, -0.8f, i);
        puffs.push_back({at, radius});
        Vec2 aside = direction_at(angle + rng.range(-0.5f, 0.5f)) * radius * Vec2(0.75f, 0.6f);
        puffs.push_back({at + aside, radius * rng.range(0.45f, 0.6f)});
    }
    puffs.push_back({crown.center + Vec2(-4, -5), 13});
    puffs.push_back({crown.center + Vec2(5, 5), 12});
    paint_puffs(tree, puffs, crown, land.leaves, rng);
    finish_growth(tree);
    if (variant == 2)
        sprinkle(tree, rng, 26, crown.center - Vec2(26, 20), crown.center + Vec2(22, 14), land.petals, false);
    footing(tree, 10, land.leaves);
    return tree;
}

// Flat roofs of leaves, one over the other, on a forked trunk: it grows where the wind never rests.
Painting umbrella(const Country& land, int variant) {
    Painting tree(88, 74, {44, 71});
    Rng rng(130 + variant * 23);
    trunk(tree, {4.4f, 22}, land.bark);
    float side = variant % 2 ? -1.0f : 1.0f;
    struct Roof {
        Vec2 at;
        float wide;
    };
    std::vector<Roof> roofs{{{side * 17, -38 + rng.range(-2.0f, 2.0f)}, 17 + rng.range(-2.0f, 3.0f)},
                            {{-side * 16, -46 + rng.range(-3.0f, 2.0f)}, 18 + rng.range(-2.0f, 3.0f)},
                            {{side * 3, -59 + rng.range(-2.0f, 2.0f)}, 21 + rng.range(-3.0f, 4.0f)}};
    if (variant == 4) roofs.erase(roofs.begin());
    for (const Roof& roof : roofs) {
        Vec2 knee(roof.at.x * 0.35f, -25);
        bough(tree, {{0, -18}, knee, 2.8f, 2.2f}, land.bark, -0.3f, 4);
        bough(tree, {knee, roof.at + Vec2(0, 5), 2.2f, 1.0f}, land.bark, -0.3f, 5);
    }
    for (const Roof& roof : roofs) {
        Crown crown{roof.at, {roof.wide * 1.2f, 11}};
        std::vector<Puff> puffs;
        for (int i = 0; i < 5; ++i) {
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
        Vec2 next = at + Vec2(side * (i % 2 ? 5.5f : -5.0f) + rng.range(-1.5f, 1.5f), -10.5f);
        bough(tree, {at, next, 3.4f - i * 0.6f, 2.8f - i * 0.6f}, land.bark, 0, i);
        for (float way : {-1.0f, 1.0f}) {
            if (i == 0 && way == side) continue;
            Vec2 end = next + Vec2(way * rng.range(13.0f, 21.0f) * (1 - i * 0.13f), rng.range(-8.0f, -2.0f));
            bough(tree, {next, end, 1.7f - i * 0.2f, 0.8f}, land.bark, -0.4f, i);
            clouds.push_back({end, rng.range(8.0f, 11.5f) - i * 0.7f, 0.68f});
        }
        at = next;
    }
    clouds.push_back({at + Vec2(0, -3), 12.5f, 0.7f});
    std::sort(clouds.begin(), clouds.end(),
              [](const Puff& a, const Puff& b) { return a.center.y > b.center.y; });
    for (const Puff& cloud : clouds) {
        Crown crown{cloud.center, {cloud.radius * 1.1f, cloud.radius * 0.8f}};
        puff(tree, cloud, crown, land.leaves, rng, 0.1f);
        puff(tree,
             {cloud.center + Vec2(rng.range(-5.0f, 5.0f), -cloud.radius * 0.4f), cloud.radius * 0.6f, 0.7f},
             crown, land.leaves, rng, 0.5f);
    }
    finish_growth(tree);
    sprinkle(tree, rng, 22, {-36, -66}, {32, -18}, land.glow, true);
    footing(tree, 9, land.needles);
    return tree;
}

// --- conifers ---

// Skirts of drooping boughs, the lower painted first, each dark where the next one shades it.
Painting fir(const Country& land, int variant, bool snowy) {
    Painting tree(64, 88, {32, 85});
    Rng rng(300 + variant * 13);
    trunk(tree, {4.4f, 20}, land.bark);
    const Ramp& needles = land.needles;
    int tiers = 6 + variant % 3;
    constexpr float girths[5] = {24, 20, 26, 17.5f, 22}, heights[] = {62, 63, 57, 65, 60};
    float lean = (variant % 2 ? 1 : -1) * rng.range(0.5f, 3.5f), girth = girths[variant];
    for (int tier = 0; tier < tiers; ++tier) {
        float up = static_cast<float>(tier) / (tiers - 1), foot = -9 - heights[variant] * std::pow(up, 0.92f);
        float wide = qf::lerp(girth, 5.5f, std::pow(up, 0.85f)) * rng.range(0.84f, 1.1f),
              tall = qf::lerp(24, 13, up);
        float middle = lean * up + rng.range(-1.0f, 1.0f), shift = rng.range(0.0f, 9.0f),
              tooth = qf::lerp(5.2f, 3.6f, up);
        for (int y = whole(foot - tall); y <= foot + 5; ++y)
            for (int x = whole(middle - wide - 2); x <= middle + wide + 2; ++x) {
                float dx = x + 0.5f - middle, u = dx / wide;
                float saw = std::abs(std::fmod(std::abs(dx + shift + 40) / tooth, 1.0f) - 0.5f) * 2;
                float hem = foot - 7 * u * u + 4.2f * saw - 1,
                      q = (y - (foot - tall)) / (hem - (foot - tall));
                if (q < 0 || q > 1 || std::abs(u) > std::pow(q, 0.72f)) continue;
                float streak = hills((dx - (dx > 0 ? 1 : -1) * (y - foot) * 0.55f) * 0.42f, y * 0.13f,
                                     50 + tier + variant * 9);
                float lit = 0.06f + 0.78f * smooth(0.25f, 0.9f, q) - 0.34f * u - 0.16f * std::abs(u) +
                            0.24f * streak + 0.12f * up;
                if (q > 0.93f) lit -= 0.22f;
                Vec3 normal(u, -0.25f + 0.5f * q, 0.6f);
                float drift = 0.80f - 0.10f * u + 0.22f * streak - 0.25f * saw;
                if (snowy && q < drift && q > 0.2f)
                    tree.put(x, y, land.cover,
                             (0.25f + 0.6f * q - 0.42f * u + 0.12f * up) * land.cover.top() + 1, normal);
                else
                    tree.put(x, y, needles, share(lit) * (needles.top() + 0.3f), normal);
            }
    }
    finish_growth(tree);
    footing(tree, 8, snowy ? land.cover : land.leaves);
    return tree;
}

// The storm has combed it to one side: ragged flags of needles on a bent trunk, the longest below.
Painting storm_pine(const Country& land, int variant) {
    Painting tree(88, 86, {30, 83});
    Rng rng(340 + variant * 19);
    trunk(tree, {4.2f, 18}, land.bark);
    struct Flag {
        Vec2 from, to;
        float thick;
    };
    std::vector<Flag> flags;
    Vec2 at(0, -16);
    int boughs = 5 + variant % 3;
    for (int i = 0; i < boughs; ++i) {
        float up = static_cast<float>(i) / boughs;
        Vec2 next =
            at + Vec2(1.0f + 6.5f * up + rng.range(-0.8f, 0.8f), -58.0f / boughs * (1.1f - 0.35f * up));
        bough(tree, {at, next, 3.4f - 2.7f * up, 3.0f - 2.6f * up}, land.bark, 0, i);
        float reach = qf::lerp(34, 13, up) * rng.range(0.66f, 1.08f);
        flags.push_back({next + Vec2(-qf::lerp(9, 3, up) * rng.range(0.3f, 1.0f), 2),
                         next + Vec2(reach, -reach * 0.20f), qf::lerp(8.5f, 5.5f, up)});
        at = next;
    }
    flags.push_back({at + Vec2(-3, 0), at + Vec2(13, -6), 5});
    for (const Flag& flag : flags) {
        float length = flag.to.x - flag.from.x;
        for (int x = 0; x < length; ++x) {
            float k = x / length, middle = qf::lerp(flag.from.y, flag.to.y, k),
                  top = flag.thick * std::sqrt(std::min(1.0f, k * 5)) * (1 - 0.72f * k);
            float tooth = 3.4f * std::abs(std::fmod(x * 0.21f + flag.from.x, 1.0f) - 0.5f) * 2,
                  low = top * 0.55f + tooth * (1 - 0.6f * k);
            for (int y = whole(-top); y <= low; ++y) {
                float streak = hills((x - y * 1.4f) * 0.22f, y * 0.35f, 70 + variant),
                      v = (y + top) / std::max(1.0f, top + low);
                float lit = 0.86f - 0.95f * v + 0.24f * streak - 0.22f * k + 0.10f * (k < 0.2f);
                tree.put(whole(flag.from.x) + x, whole(middle) + y, land.needles,
                         share(lit) * (land.needles.top() + 0.3f), Vec3(k - 0.4f, v - 0.5f, 0.6f));
            }
        }
    }
    finish_growth(tree);
    footing(tree, 8, land.leaves);
    return tree;
}

// A flame of dark green, as people plant it beside their dead and their gates.
Painting cypress(const Country& land, int variant) {
    Painting tree(44, 88, {22, 85});
    Rng rng(380 + variant * 11);
    trunk(tree, {3.8f, 14}, land.bark);
    float girth = 9.5f + 0.8f * (variant * 2 % 5), top = -77.0f + variant % 3 * 4,
          lean = rng.range(-2.5f, 2.5f);
    for (int y = whole(top); y < -6; ++y) {
        float up = (y + 7) / (top + 7),
              wide = girth * std::pow(std::sin(pi * std::pow(1 - up, 2.0f) * 0.86f + 0.12f), 0.8f);
        for (int x = whole(-wide - 3); x <= wide + 3; ++x) {
            float dx = x + 0.5f - lean * up * up, u = dx / std::max(1.0f, wide),
                  flame = hills(dx * 0.30f, (y + std::abs(dx) * 1.3f) * 0.10f, 60 + variant);
            if (std::abs(u) > 1 + 0.28f * flame) continue;  // tongues that lick upwards
            float lit = 0.46f - 0.42f * u + 0.34f * flame - 0.10f * std::abs(u) + 0.14f * up;
            tree.put(x, y, land.needles, share(lit) * (land.needles.top() + 0.4f), Vec3(u, -0.2f, 0.7f));
        }
    }
    finish_growth(tree);
    footing(tree, 7, land.leaves);
    return tree;
}

// In the depths mushrooms grow as tall as trees and shine down on their own feet.
void lantern_cap(Painting& tree, Vec2 foot, Vec2 top, float wide, const Country& land, Rng& rng) {
    Vec2 middle = qf::lerp(foot, top, 0.5f) + Vec2(rng.range(-3.0f, 3.0f), 0);
    bough(tree, {foot, middle, wide * 0.17f, wide * 0.13f}, land.bark, 1, 3);
    bough(tree, {middle, top, wide * 0.13f, wide * 0.16f}, land.bark, 1.4f, 4);
    float high = wide * 0.72f, hem = wide * 0.22f;
    for (int y = whole(-high); y <= hem; ++y)
        for (int x = whole(-wide); x <= wide; ++x) {
            float u = (x + 0.5f) / wide, v = y < 0 ? y / high : y / hem;
            if (u * u + v * v > 1) continue;
            int px = whole(top.x) + x, py = whole(top.y) + y;
            bool gills = y > hem * (0.25f - 0.9f * u * u) - 1;
            if (gills) {
                bool fold = (x + 40) % 3 == 0;
                tree.shine(px, py, land.glow, (fold ? 0.0f : 1.6f) + 1.4f * (1 - std::abs(u)));
                continue;
            }
            Vec3 normal(u, v, std::sqrt(1 - std::min(1.0f, u * u + v * v)));
            float lit = glm::dot(unit(normal), flat_light) + 0.16f * hills(px / 5.0f, py / 3.0f, 12);
            tree.put(px, py, land.leaves, (0.28f + 0.66f * lit) * land.leaves.top(), normal);
        }
    for (int i = 0; i < whole(wide * 0.5f); ++i) {  // pale spots, smaller towards the rim
        float u = rng.range(-0.72f, 0.72f), v = rng.range(-0.8f, -0.2f);
        if (u * u + v * v > 0.75f) continue;
        int x = whole(top.x + u * wide), y = whole(top.y + v * high);
        tree.shine(x, y, land.glow, 3), tree.shine(x + 1, y, land.glow, 2);
        if (std::abs(u) < 0.5f) tree.shine(x, y + 1, land.glow, 2), tree.shine(x + 1, y + 1, land.glow, 1);
    }
}

Painting lantern_tree(const Country& land, int variant) {
    Painting tree(72, 84, {36, 81});
    Rng rng(420 + variant * 31);
    trunk(tree, {4.0f, 10}, land.bark);
    float side = variant % 2 ? -1.0f : 1.0f;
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

// --- at the water ---

enum class Tips { plain, shining, snowy };

// Nothing but falling strands, the back ones dark, the front ones lit where they bend over the crown.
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

// --- bare wood ---

struct Twig {
    Vec2 at;
    float angle, length, width;
    int forks;
};

// A limb that bends towards the sky and sends off a thinner one, now left, now right. Gives back where twigs
// end.
void grow(Painting& into, Twig twig, const Ramp& wood, Rng& rng, std::vector<Vec2>& ends) {
    float side = rng.chance(0.5) ? 1 : -1;
    for (int i = 0; i < 3; ++i, side = -side) {
        Vec2 next = twig.at + direction_at(twig.angle) * twig.length * Vec2(1, 0.92f);
        float narrower = std::max(0.4f, twig.width * 0.74f);
        if (twig.forks && (i || twig.forks < 3))
            grow(into,
                 {twig.at, twig.angle + side * rng.range(0.7f, 1.05f), twig.length * rng.range(0.78f, 1.0f),
                  twig.width * 0.74f, twig.forks - 1},
                 wood, rng, ends);
        bough(into, {twig.at, next, twig.width, narrower}, wood, twig.forks == 0 ? -0.6f : 0.0f, twig.forks);
        twig.at = next, twig.width = narrower, twig.length *= 0.82f;
        twig.angle = qf::lerp(twig.angle, -pi / 2, 0.22f) + rng.range(-0.3f, 0.3f);
    }
    ends.push_back(twig.at);
}

void hang_moss(Painting& tree, const std::vector<Vec2>& ends, const Ramp& moss, Rng& rng) {
    for (const Vec2& end : ends) {
        if (!rng.chance(0.8)) continue;
        int length = rng.range(5, 15);
        for (int i = -1; i <= 1; ++i)
            for (int t = 0; t < length - 3 * std::abs(i); ++t)
                if (int y = whole(end.y) + t; y < -12)
                    tree.put(whole(end.x) + i, y, moss, 4.4f - 3.4f * t / length - i * 0.8f);
    }
}

// Light that breaks out of the wood: embers in charred bark, a bolt that never left.
void crack(Painting& tree, const Ramp& glow, Rng& rng, int cracks, int low, int high) {
    for (int i = 0; i < cracks; ++i) {
        int x = rng.range(-3, 3), y = -rng.range(low, low + 8);
        for (int t = 0; t < high - low; ++t, --y) {
            if (rng.chance(0.45)) x += rng.range(-1, 1);
            if (!tree.solid(x, y) || !tree.solid(x - 1, y)) continue;
            tree.shine(x, y, glow, t % 7 == 3 ? 4.0f : 2.4f + rng.range(0.0f, 1.2f));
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

Painting tree(Biome biome, PropKind kind, int variant) {
    const Country& land = country(biome);
    switch (kind) {
        case PropKind::dead_tree: return bare_tree(biome, variant);
        case PropKind::lake_willow:
            if (biome == Biome::saltglass_basin) return palm(land, variant);
            if (biome == Biome::palecrown_peaks) return willow(land, variant, Tips::snowy);
            return willow(land, variant,
                          biome == Biome::umbral_depths || biome == Biome::cinderwastes ||
                                  biome == Biome::hollow_star_expanse
                              ? Tips::shining
                              : Tips::plain);
        case PropKind::tree_b:
            if (biome == Biome::umbral_depths) return lantern_tree(land, variant);
            if (biome == Biome::thunderbreak_ridge) return storm_pine(land, variant);
            if (biome == Biome::duduzivor_keep) return cypress(land, variant);
            return fir(land, variant, biome == Biome::palecrown_peaks);
        default:
            if (biome == Biome::eclipse_cliffs) return umbrella(land, variant);
            if (biome == Biome::hollow_star_expanse) return star_tree(land, variant);
            return oak(land, variant);
    }
}

}
