#include "paint/scenery/yard.hpp"

#include "paint/scenery/growing.hpp"
#include "paint/scenery/masonry.hpp"
#include "paint/toolbox/ramps.hpp"

#include <array>

namespace qf::paint {

namespace {

// Timber that has been outside for years, covered with snow or moss in countries that have much of it.
Surface weathered(const Country& land, int seed) {
    return [&land, seed, plain = timber(ramps::bark, seed)](const Touch& touch) {
        bool covered = touch.normal.z > 0.5f && land.covered > 0.3f;
        return covered ? paint_of(land.cover, 1.5f + 3.5f * touch.lit) : plain(touch);
    };
}

Painting built(int wide, int high, Vec2i foot, const Solids& solids, const std::vector<Surface>& surfaces) {
    Painting painting(wide, high, foot);
    build(painting, solids, surfaces);
    painting.tidy();
    painting.outline(Painting::Line::inside);
    return painting;
}

// Everybody walks through fences, so they are rows of short hurdles with gaps between them. Each hurdle has
// two posts, and rails at these heights.
Painting hurdle(const Country& land, const std::vector<float>& rails) {
    constexpr float half = 6.5f, over = 3.5f;
    Solids all;
    for (float x : {-half, half}) all.push_back(box({x - 1.5f, -1.5f, 0}, {x + 1.5f, 1.5f, 16}));
    for (float high : rails) all.push_back(box({-half - over, 0, high - 2.5f}, {half + over, 2, high}));
    Painting painting = built(26, 26, {13, 20}, all, {weathered(land, 3)});
    footing(painting, half + over, land.leaves);
    return painting;
}

constexpr Vec2i bed_half{30, 20};

Painting planted_bed(const Ramp& leaf, bool fruit) {
    constexpr Ramp soil{0x2a1e2c, 0x3c2a30, 0x523a36, 0x6c4e40};
    Painting bed(64, 50, {32, 28});
    for (int y = -bed_half.y; y < bed_half.y; ++y)
        for (int x = -bed_half.x; x < bed_half.x; ++x) {
            const Vec2 out = glm::abs(Vec2(x, y) + 0.5f) / Vec2(bed_half);
            const float rim = std::max(out.x, out.y) + 0.05f * noise(x * 0.3f, y * 0.3f, 4);
            if (rim > 0.97f) continue;
            const int furrow = (y + 40) % 8;
            const float level = furrow < 3 ? 2.6f : furrow < 6 ? 1.5f : 0.6f;
            bed.put(x, y, soil, level + 0.7f * (random3(x / 2, y, 3) - 0.5f));
        }
    for (int row = 0; row < 5; ++row)
        for (int i = 0; i < 9; ++i) {
            const int x = -26 + i * 6 + row % 2 * 2, y = -16 + row * 8;
            if (random3(i, row, fruit ? 9 : 10) < 0.14f) continue;
            for (int dy = -3; dy <= 1; ++dy)
                for (int dx = -2; dx <= 2; ++dx)
                    if (std::abs(dx) + std::abs(dy + 1) < 4)
                        bed.put(x + dx, y + dy, leaf,
                                3.6f - 0.5f * dx - 0.6f * (dy + 1) + (random3(dx + i, dy + row, 2) - 0.5f));
            if (fruit && (i + row) % 3 == 0)
                bed.put(x, y - 1, Color(0xf07a3c)), bed.put(x + 1, y - 1, Color(0xc0502c));
        }
    return bed;
}

}

Painting fence(const Country& land) { return hurdle(land, {13, 7}); }
Painting stile(const Country& land) { return hurdle(land, {7}); }

Painting fence_down(const Country& land) {
    constexpr float north = -10, south = -2;  // short and low, or the posts would hide the gaps
    Solids all;
    for (float y : {north, south}) all.push_back(box({-1.5f, y - 1.5f, 0}, {1.5f, y + 1.5f, 9}));
    for (float high : {7.5f, 4.0f}) all.push_back(box({-0.8f, north, high - 2.4f}, {0.8f, south, high}));
    Painting fence = built(14, 32, {7, 28}, all, {weathered(land, 5)});
    footing(fence, 4, land.leaves);
    return fence;
}

Painting wood_pile(const Country& land) {
    Painting pile(46, 34, {23, 28});
    for (int row = 0; row < 4; ++row)
        for (int i = 0; i < 6 - row; ++i) {
            Vec2i middle(-15 + i * 6 + row * 3, -3 - row * 5);
            for (int y = -3; y <= 3; ++y)
                for (int x = -3; x <= 3; ++x) {
                    float out = glm::length(Vec2(x, y));
                    if (out > 3.3f) continue;
                    float ring = out > 2.5f ? 0.9f : out > 1.5f ? 4.5f : out > 0.5f ? 3.3f : 4.1f;
                    pile.put(middle.x + x, middle.y + y, ramps::bark,
                             ring - 0.2f * static_cast<float>(x + y));
                }
        }
    for (int x = -19; x < 19; ++x) {  // a cover against the rain
        int top = -22 + std::abs(x) * 2 / 3;
        for (int y = 0; y < 3; ++y) {
            if (land.covered > 0.3f && y < 2)
                pile.put(x, top + y, land.cover, 4.4f - y);
            else
                pile.put(x, top + y, ramps::wood,
                         y == 2 ? 0.6f : 2.4f + (x % 6 == 0 ? -1.0f : 0.0f) - 0.03f * x);
        }
    }
    pile.outline(Painting::Line::inside);
    footing(pile, 19, land.leaves);
    return pile;
}

Painting hay(const Country& land) {
    constexpr Ramp straw{0x4a3444, 0x74543f, 0xa67c44, 0xd0a650, 0xeccb6c, 0xfce8a0};
    Painting stack(48, 46, {24, 40});
    for (int y = -34; y <= 3; ++y)
        for (int x = -19; x <= 19; ++x) {
            float up = static_cast<float>(3 - y) / 37,
                  half = 18 * std::sqrt(std::max(0.0f, 1 - up * up * 1.02f));
            if (std::abs(x) > half + 1.5f * random3(x / 2, y / 3, 2) || y > 3 - x * x / 90) continue;
            float u = x / std::max(half, 1.0f);
            float level =
                3.1f - 1.7f * u + 0.9f * up + 1.4f * (random3(x, y / 4, 6) - 0.5f) - (y > -2 ? 1.0f : 0.0f);
            bool covered = land.covered > 0.3f && up > 0.6f + 0.1f * std::sin(x * 0.9f);
            stack.put(x, y, covered ? land.cover : straw, covered ? level + 1 : level, Vec3(u, -0.3f, 0.6f));
        }
    for (int y = -40; y < -30; ++y) stack.put(0, y, ramps::bark, 3), stack.put(1, y, ramps::bark, 1);
    stack.outline(Painting::Line::inside);
    footing(stack, 18, land.leaves);
    return stack;
}

Painting vegetables(const Country& land) { return planted_bed(land.leaves, true); }
Painting greens(const Country& land) { return planted_bed(land.strands, false); }

// Ripe grain, bent by the wind: gold in the everbloom wilds, elsewhere in the colours of the country's
// plants. Its borders are straight, since pieces are placed side by side.
Painting crops(const Country& land) {
    constexpr Ramp gold{0x4e3a3c, 0x7a5a3a, 0xa07c3e, 0xc49c4a, 0xe0be62, 0xf6e094};
    const Ramp& ripe = &land == &country(Biome::everbloom_wilds) ? gold : land.strands;
    constexpr int apart = 5;
    Painting field(64, 50, {32, 28});
    for (int y = -bed_half.y; y < bed_half.y; ++y)
        for (int x = -bed_half.x; x < bed_half.x; ++x)
            field.put(x, y, land.covered > 0.3f ? land.cover : ripe, land.covered > 0.3f ? 3.4f : 0.8f);
    for (int foot = -bed_half.y + apart - 1; foot < bed_half.y; foot += apart)
        for (int x = -bed_half.x; x < bed_half.x; ++x) {
            const float bent = std::sin(static_cast<float>(x) * tau / 30 + static_cast<float>(foot) * 0.35f);
            const int high = 6 + whole(1.4f * bent + 2.2f * random3(x, foot, 4));
            if (random3(x, foot, 5) < 0.12f) continue;
            for (int up = 0; up < high; ++up) {
                const float ear = up > high - 4 ? 1.1f : 0.0f, stalk = x % 2 == 0 ? 0.0f : -0.6f;
                field.put(x, foot - up, ripe,
                          1.1f + 0.28f * static_cast<float>(up) + ear + stalk + 0.5f * bent);
            }
        }
    return field;
}

Painting barrels(const Country& land) {
    Solids all{drum({-7, -2, 0}, 6.5f, 14, 16, 0), drum({7, 1, 0}, 6, 12, 16, 0),
               box({-1, -8, 0}, {13, -3, 17}, 1)};
    auto staves = [](const Touch& touch) {
        bool hoop = whole(touch.place.z) % 9 == 3 && touch.normal.z < 0.5f;
        return paint_of(
            hoop ? ramps::iron : ramps::wood,
            0.8f + 3 * touch.lit + 0.5f * touch.edge - (whole(touch.place.x * 1.3f + 50) % 4 == 0) * 0.6f);
    };
    Painting group = built(36, 34, {18, 28}, all, {staves, weathered(land, 8)});
    footing(group, 14, land.leaves);
    return group;
}

// Earth worn bare by many feet, with some stones laid into it.
Painting threshold(const Country& land) {
    constexpr Ramp earth{0x4a3a3c, 0x67503f, 0x7f6549, 0x977a56};
    Painting ground(72, 46, {36, 4});
    for (int y = -4; y < 42; ++y)
        for (int x = -36; x < 36; ++x) {
            float bend = 7 * std::sin(static_cast<float>(y) * 0.07f),
                  half = 11 + 0.28f * static_cast<float>(y);
            float out = std::abs(static_cast<float>(x) + 0.5f - bend) / half +
                        0.3f * noise(x * 0.16f, y * 0.16f, 5) + smooth(24, 42, static_cast<float>(y)) * 0.9f;
            if (out > 1 || (out > 0.8f && random3(x, y / 2, 3) < 0.5f)) continue;
            ground.put(x, y, earth, out > 0.72f ? 1.1f : 2.4f + 0.8f * noise(x * 0.2f, y * 0.3f, 8));
        }
    constexpr std::array<Vec2i, 5> steps{{{0, 3}, {4, 10}, {2, 17}, {9, 23}, {5, 30}}};
    for (std::size_t i = 0; i < steps.size(); ++i)
        for (int y = -2; y <= 2; ++y)
            for (int x = -5; x <= 5; ++x) {
                if (x * x + 6 * y * y > 27) continue;
                float level =
                    y == 2 ? 1.0f : 3.4f - 0.12f * static_cast<float>(x) - 0.3f * static_cast<float>(y);
                ground.put(steps[i].x + x, steps[i].y + y, land.stone, level);
            }
    return ground;
}

Painting way_lamp(const Country& land) {
    Solids all{box({-1.8f, -1.8f, 0}, {1.8f, 1.8f, 44}), box({-1, -1, 39}, {12, 1, 41.6f})};
    all.push_back(
        box({-17, 1.6f, 21}, {7, 3, 28}).cut({-1, 0, 1}, {-14, 0, 26}).cut({-1, 0, -1}, {-14, 0, 23}));
    all.push_back(box({-6, 1.6f, 12}, {17, 3, 19}).cut({1, 0, 1}, {14, 0, 17}).cut({1, 0, -1}, {14, 0, 14}));
    Painting post = built(44, 56, {20, 50}, all, {weathered(land, 5)});
    for (int y = 0; y < 9; ++y)
        for (int x = 0; x < 6; ++x) {
            bool iron = y == 0 || y == 8 || x == 0 || x == 5;
            iron ? post.put(7 + x, -38 + y, ramps::iron, y == 0 ? 3.0f : 1.0f)
                 : post.shine(7 + x, -38 + y, ramps::flame, y < 5 ? 4.0f : 3.0f);
        }
    footing(post, 6, land.leaves);
    return post;
}

}
