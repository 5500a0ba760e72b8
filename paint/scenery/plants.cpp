#include "paint/scenery/plants.hpp"

#include "paint/scenery/growing.hpp"

#include <algorithm>

namespace qf::paint {

Painting bush(const Country& land, int variant) {
    Painting bush(42, 32, {21, 29});
    Rng rng(900 + variant * 7);
    Crown crown{{0, -8}, {16, 11}};
    std::vector<Puff> puffs;
    int count = 4 + variant % 3;
    for (int i = 0; i < count; ++i) {
        float along = i / (count - 1.0f);
        puffs.push_back({{qf::lerp(-11, 11, along) + rng.range(-1.0f, 1.0f),
                          -5 - (3.5f + variant) * std::sin(along * pi)},
                         rng.range(5.5f, 7.5f)});
    }
    puffs.push_back({{-3, -4}, 7});
    puffs.push_back({{5, -3.5f}, 6.5f});
    std::sort(puffs.begin(), puffs.end(),
              [](const Puff& a, const Puff& b) { return a.center.y < b.center.y; });
    for (const Puff& each : puffs) puff(bush, each, crown, land.leaves, rng, -0.3f);
    finish_growth(bush);
    for (int i = 0; i < 8 + variant; ++i) {
        int x = rng.range(-13, 12), y = rng.range(-15, -2);
        if (!bush.solid(x - 1, y - 1) || !bush.solid(x + 2, y + 2)) continue;
        bush.put(x, y, land.petals, 2), bush.put(x + 1, y, land.petals, 1),
            bush.put(x, y + 1, land.petals, 0);
    }
    return bush;
}

Painting reeds(Biome biome, int variant) {
    const Country& land = country(biome);
    bool shines =
        biome == Biome::umbral_depths || biome == Biome::cinderwastes || biome == Biome::hollow_star_expanse;
    Painting reeds(40, 38, {20, 35});
    Rng rng(1100 + variant * 7);
    float top = static_cast<float>(land.strands.top());
    for (int row = 0; row < 3; ++row)
        for (int i = 0; i < 6; ++i) {
            float u = qf::lerp(-1, 1, (i + rng.range(0.0f, 1.0f)) / 6), x = u * (11 - row);
            float lean = u * 6 + rng.range(-1.5f, 1.5f),
                  high = rng.range(13.0f, 23.0f) - std::abs(u) * 5 + (row == 0) * 5;
            for (int t = 0; t < high; ++t) {
                float k = t / high;
                int px = whole(x + lean * k * k), py = row - t;
                float level = -0.3f + row * 1.1f + 3.4f * k - u * 0.7f;
                reeds.put(px, py, land.strands, std::clamp(level, 0.0f, top), Vec3(u, -0.2f, 0.7f));
                if (k < 0.6f) reeds.put(px + 1, py, land.strands, std::clamp(level - 1.2f, 0.0f, top));
            }
            if (row || i % 2 == 0) continue;
            int px = whole(x + lean), py = whole(-high);  // the club at the top
            for (int t = -2; t < 4; ++t) {
                if (shines)
                    reeds.shine(px, py + t, land.glow, 3.4f - t * 0.5f);
                else
                    reeds.put(px, py + t, land.bark, t < 0 ? 4.0f : 3.0f);
                reeds.put(px + 1, py + t, land.bark, 1);
            }
        }
    reeds.outline(Painting::Line::inside);
    return reeds;
}

Painting glowshroom(const Country& land, int variant) {
    constexpr Ramp stem{0x3b4a6c, 0x7a97a8, 0xc9dcd2};
    Painting cluster(32, 30, {16, 27});
    Rng rng(1300 + variant * 11);
    struct Cap {
        float x, high, radius;
        int foot;
    };
    std::vector<Cap> caps{{-1, 10, 5.0f, -1}, {5.5f, 6, 3.4f, 0}, {-6.5f, 4.5f, 2.9f, 0}, {2, 2.4f, 2.2f, 1}};
    if (variant == 3) caps.push_back({9.5f, 3, 2.2f, 1});
    for (Cap& cap : caps) {
        cap.x = (variant % 2 ? -cap.x : cap.x) + rng.range(-1.0f, 1.0f);
        cap.high += rng.range(-1.0f, 2.0f);
        float foot = static_cast<float>(cap.foot);
        bough(cluster, {{cap.x, foot}, {cap.x + 0.4f, foot - cap.high}, 1.2f, 0.9f}, stem, 0, 1);
        for (int y = -whole(cap.radius); y <= cap.radius * 0.45f; ++y)
            for (int dx = -whole(cap.radius + 1); dx <= cap.radius; ++dx) {
                float u = (dx + 0.5f) / cap.radius, v = (y + 0.2f) / cap.radius;
                if (u * u + (v > 0 ? 6.5f * v * v : v * v * 1.25f) > 1) continue;
                int px = whole(cap.x) + dx, py = whole(foot - cap.high) + y;
                if (v > 0.12f)
                    cluster.put(px, py, land.glow[0].mixed(ink, 0.5f));
                else
                    cluster.shine(px, py, land.glow, std::clamp(1.0f - 1.1f * u - 1.7f * v, 0.0f, 3.2f));
            }
    }
    cluster.outline(Painting::Line::inside);
    return cluster;
}

Painting crystals(const Country& land, int variant) {
    Painting cluster(36, 34, {18, 30});
    Rng rng(1400 + variant * 19);
    struct Shard {
        float x, lean, high, half;
    };
    std::vector<Shard> shards{{-6, -0.45f, 10, 2.6f},
                              {7, 0.5f, 9, 2.4f},
                              {-3, -0.16f, 15, 3.1f},
                              {3.5f, 0.2f, 20, 3.6f},
                              {-1, 0.1f, 7, 2.4f}};
    if (variant % 2)
        for (Shard& shard : shards) shard.x = -shard.x, shard.lean = -shard.lean;
    if (variant > 2) shards.erase(shards.begin() + 1);
    for (const Shard& shard : shards) {
        float high = shard.high * rng.range(0.85f, 1.2f);
        for (int t = 0; t < high; ++t) {
            float k = t / high, half = shard.half * (k < 0.62f ? 1 : (1 - k) / 0.38f),
                  x = shard.x + shard.lean * t;
            for (int px = whole(x - half); px <= whole(x + half); ++px) {
                float u = (px + 0.5f - x) / std::max(half, 0.7f);
                float level = (u < -0.15f  ? 1.5f
                               : u < 0.35f ? 0.8f
                                           : 0.0f) +
                              1.1f * k + (std::abs(u + 0.15f) < 0.14f) * 0.8f;
                if (k < 0.3f)
                    cluster.put(px, -t, land.stone, 1.6f - u + 4 * k);
                else
                    cluster.shine(px, -t, land.glow, std::clamp(level, 0.0f, 3.0f));
            }
        }
        for (int px = whole(shard.x - shard.half - 1); px <= shard.x + shard.half + 1; ++px)
            cluster.put(px, 1, land.stone, 2.5f + (px % 2));
    }
    return cluster;
}

namespace {

void blade(Painting& into, float x, float lean, float high, const Ramp& ramp, float lighter) {
    for (int t = 0; t < high; ++t) {
        float k = t / high;
        int px = whole(x + lean * k * k);
        into.put(px, -t, ramp, 2.4f + lighter + 2.6f * k, Vec3(lean * 0.1f, -0.3f, 0.7f));
        if (k < 0.45f) into.put(px + 1, -t, ramp, 1.6f + lighter + 2 * k);
    }
}

void blossom(Painting& into, int x, int y, const Ramp& petals) {
    int top = petals.top();
    into.put(x, y, petals, top), into.put(x - 1, y, petals, top - 1.0f),
        into.put(x + 1, y, petals, top - 1.0f);
    into.put(x, y - 1, petals, top - 1.0f), into.put(x, y + 1, petals, top - 2.0f);
}

}

// The small growth between trees: 0 and 1 are plain grass, 2 and 4 have flowers, 3 has pebbles.
Painting grass_tuft(Biome biome, int variant) {
    const Country& land = country(biome);
    bool barren = biome == Biome::cinderwastes || biome == Biome::saltglass_basin ||
                  biome == Biome::eclipse_cliffs || biome == Biome::vesper_marches;
    const Ramp& green = barren ? land.strands : land.leaves;
    Painting tuft(26, 20, {13, 17});
    Rng rng(1500 + variant * 13);
    int blades = 5 + variant % 3;
    float wide = variant == 1 ? 7.5f : 5.0f;
    for (int i = 0; i < blades; ++i) {
        float u = qf::lerp(-1, 1, (i + 0.5f) / blades);
        blade(tuft, u * wide, u * 4 + rng.range(-1.0f, 1.0f), rng.range(6.0f, 12.0f) - 4 * std::abs(u), green,
              (1 - std::abs(u)) * 0.8f);
    }
    if (variant == 2 || variant == 4)
        for (int i = 0; i < 2 + variant / 2; ++i) {
            int x = whole(qf::lerp(-7, 7, (i + 0.5f) / (2 + variant / 2.0f))), high = rng.range(7, 12);
            for (int t = 0; t < high; ++t) tuft.put(x, -t, green, 2.4f);
            blossom(tuft, x, -high, land.petals);
        }
    if (variant == 3)  // pebbles among the blades
        for (int i = 0; i < 3; ++i) {
            int x = rng.range(-8, 7), wide_pebble = 2 + i % 2;
            for (int dx = 0; dx <= wide_pebble; ++dx) {
                tuft.put(x + dx, 1, land.stone, 1), tuft.put(x + dx, 0, land.stone, 3.4f - dx * 0.5f);
                if (dx && dx < wide_pebble) tuft.put(x + dx, -1, land.stone, 5);
            }
        }
    return tuft;
}

Painting flowers(FlowerState state, int phase) {
    constexpr Color stalk{0x6f8657}, burnt_stalk{0x544047}, leaf{0x7a9a66}, dark_leaf{0x455f50},
        petal{0xcbc1ee};
    constexpr Color shade{0x9a86cc}, light{0xf4f0ff};
    bool burnt = state == FlowerState::burnt;
    Painting tuft(24, 27, {12, 26});
    auto put = [&](int x, int y, Color color) { tuft.put(x - 12, y - 26, color, Vec3(0, -0.3f, 0.7f)); };
    for (int i = 0; i < 5; ++i) {
        int x = 3 + 4 * i, side = i % 2 ? -1 : 1, high = 6 + 7 * i % 8;
        if (burnt) high = std::max(3, high / 2);
        for (int j = 0; j < high; ++j)
            put(x + side * whole(j * 2.3f / high), 24 - j, burnt ? burnt_stalk : stalk);
        Vec2i tip(x + side, 25 - high);
        if (burnt) {
            put(tip.x, tip.y, Color(0xd06048));
            tuft.shine(x - 12, 12 + (3 * i + 2 * phase) % 8 - 26, Color(0xab9181));
            continue;
        }
        put(x - side, 21, leaf), put(x + 2 * side, 22, dark_leaf);
        for (int dy = 0; dy < 3; ++dy)
            for (int dx = 0; dx < 2; ++dx) put(tip.x + dx, tip.y + dy, petal);
        put(tip.x, tip.y, light), put(tip.x + 1, tip.y + 2, shade);
        if (state != FlowerState::wet) continue;
        for (int dx = -1; dx < 3; ++dx) put(tip.x + dx, tip.y, Color(0x88d9df));
        put(tip.x + 2 * side, tip.y - 1, Color(0xedffeb));
        put(x + side, 22 - (i + 2 * phase) % 7, Color(0x9adaeb));
    }
    return tuft;
}

}
