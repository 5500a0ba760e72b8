/*
 * Builds the props of a settlement yard, each as a new picture. All but the courtyard list their
 * solids, render them with one surface per material number and outline the result, and most add
 * flat details by pixel. A point (x, y, z) lands at column x and row y - z, which is how those
 * details meet the solids. The faction number chooses colours, and for the post also the shape of
 * the flag.
 */
#include "paint/scenery/market.hpp"

#include "paint/scenery/growing.hpp"
#include "paint/scenery/masonry.hpp"
#include "paint/toolbox/ramps.hpp"

#include <array>

namespace qf::paint {

namespace {

constexpr std::array<const Ramp*, 3> colors{&ramps::braid, &ramps::fern, &ramps::sky};
// The number is used directly as an index, so it must be 0, 1 or 2.
const Ramp& color_of(int faction) { return *colors[static_cast<std::size_t>(faction)]; }

Surface awning(const Ramp& cloth) {
    // Holds a reference to the cloth, not a copy, so the ramp must outlive the surface; color_of
    // returns ramps that last for the whole run.
    return [&cloth](const Touch& touch) {
        // Adding 96 keeps the sum positive, since integer division rounds towards zero and would
        // make the stripe around x = 0 nearly twice as wide. At x = -24 it gives 72 / 6 = 12,
        // which is even, so the awning begins with cloth.
        bool pale = whole(touch.place.x + 96) / 6 % 2;
        int across = whole(touch.place.x + 96) % 6;  // every stripe sags between its seams
        float level = 0.7f + touch.lit * 3.0f + 0.05f * touch.place.z - 0.22f * across + (across == 0) * 0.3f;
        return paint_of(pale ? ramps::linen : cloth, std::clamp(level + (pale ? 0.5f : 0.0f), 1.0f, 4.6f));
    };
}

}

Painting stall(int faction) {
    Painting stall(52, 46, {26, 42});
    Solids all;
    for (float x : {-21.0f, 19.0f}) all.push_back(box({x, -2, 0}, {x + 2.4f, 1, 21}, 0));
    all.push_back(box({-19, -10, 0}, {19, 0, 10}, 0)), all.push_back(box({-21, -11, 10}, {21, 2, 12}, 1));
    // Two parallel cuts leave a sloping roof 2.5 thick, measured upright. Its top is at z = 23 in
    // front and about 34.7 at the back, so the box must reach higher than that.
    all.push_back(
        box({-24, -17, 18}, {24, 4, 60}, 2).cut({0, 10, 18}, {0, 4, 23}).cut({0, -10, -18}, {0, 4, 20.5f}));
    build(stall, all,
          std::vector<Surface>{timber(ramps::wood, 3), timber(ramps::wood, 8), awning(color_of(faction))});
    // The roof's front edge lies at y = 4, z = 23, hence row -19. Columns 0 and 5 of each stripe
    // are one pixel shorter, which rounds the corners, and 24 + 72 repeats the 96 of awning so
    // that the stripes run on.
    for (int x = -24; x < 24; ++x)  // the scalloped edge of the awning
        for (int y = 0; y < 5 - ((x + 24) % 6 % 5 == 0); ++y) {
            bool pale = (x + 24 + 72) / 6 % 2;
            stall.put(x, -19 + y, pale ? ramps::linen : color_of(faction), y == 0 ? 4.0f : 2.7f - y * 0.3f);
        }
    const std::array<const Ramp*, 4> goods{&ramps::crimson, &ramps::venom, &ramps::gold, &ramps::teal};
    for (int i = 0; i < 9; ++i) {  // fruit, flasks and cloth
        int x = -18 + i * 4;
        const Ramp& good = *goods[static_cast<std::size_t>((i * 3 + faction) % 4)];
        for (int dx = 0; dx < 3; ++dx)
            for (int dy = 0; dy < 2 + i % 2; ++dy)
                stall.put(x + dx, -11 - dy, good, 3.6f - dx * 0.8f + dy * 0.5f);
    }
    stall.outline(Painting::Line::inside);
    for (int j = 0; j < 5; ++j)  // a lamp under the roof
        for (int i = 0; i < 3; ++i)
            j == 0 ? stall.put(13 + i, -17, ramps::iron, 2)
                   : stall.shine(13 + i, -17 + j, ramps::flame, j < 3 ? 4 : 3);
    return stall;
}

Painting faction_post(int faction) {
    Painting post(20, 38, {9, 34});
    Solids all{box({-3.4f, -3, 0}, {3.4f, 2, 3}, 1), box({-1.4f, -1.6f, 0}, {1.4f, 1, 29}, 0),
               box({-1.4f, -1.4f, 25}, {8, 0.8f, 27.5f}, 0)};
    build(post, all, std::vector<Surface>{timber(ramps::wood, 3), courses(ramps::field_stone, 5, 5)});
    const Ramp& cloth = color_of(faction);
    for (int y = 0; y < 14; ++y)
        for (int x = 0; x < 7; ++x) {
            // The last three rows shape the hem. For faction 0 they narrow to a point, x = 3 alone
            // at y = 13; for 1 they open into a swallowtail with x = 0 and 6 left; otherwise they
            // slant, keeping x = 0 to 3.
            if (y > 10 && (faction == 0   ? std::abs(x - 3) > 13 - y
                           : faction == 1 ? std::abs(x - 3) < y - 10
                                          : x > 13 - y + 3))
                continue;
            bool sign = faction == 0   ? (x - 3) * (x - 3) + (y - 5) * (y - 5) < 4
                        : faction == 1 ? x == 3 && y > 2 && y < 9
                                       : std::abs(x - 3) == std::abs(y - 5) && y < 8 && y > 2;
            post.put(1 + x, -25 + y, sign ? ramps::linen : cloth, sign ? 4.6f : 3.7f - x * 0.28f - (y < 1));
        }
    post.outline(Painting::Line::inside);
    return post;
}

Painting well() {
    Painting well(36, 58, {18, 53});
    Solids all{drum({0, -5, 0}, 12, 9, 16, 0)};
    for (float x : {-11.0f, 9.0f}) all.push_back(box({x, -6, 6}, {x + 2.4f, -3.5f, 36}, 1));
    all.push_back(pole({0, -5, 26}, {1, 0, 0}, 1.8f, 9, 1));
    roof(all, {-15, 15, -13, 3, 33, 43}, 2);
    constexpr Ramp shingles{0x221b36, 0x3a2a48, 0x5a3a4e, 0x804f50, 0xa87058, 0xd6a270};
    auto shingled = [shingles](const Touch& touch) {
        int row = whole(touch.place.y - touch.place.z + 300) / 4, x = whole(touch.place.x + 60);
        float level = 1.2f + touch.lit * 3.4f + touch.edge * 0.6f - ((x + row * 2) % 5 == 0) * 0.9f -
                      (whole(touch.place.y - touch.place.z + 300) % 4 == 3) * 0.8f;
        return paint_of(shingles, std::clamp(level, 0.0f, 5.0f));
    };
    build(well, all,
          std::vector<Surface>{courses(ramps::field_stone, 4, 6), timber(ramps::wood, 4), shingled});
    // The drum is solid, so the opening is painted on its flat top: the centre at y = -5, z = 9
    // gives row -14.
    for (int y = -4; y <= 3; ++y)  // water deep inside
        for (int x = -9; x <= 9; ++x)
            if (Vec2 at(x / 9.0f, y / 4.5f); glm::dot(at, at) < 1)
                well.put(x, y - 14, y < 0 ? ramps::shade : ramps::sky, y < 0 ? 1 : 1.3f + (x % 5 == 0));
    well.outline(Painting::Line::inside);
    return well;
}

Painting crate() {
    Painting crate(16, 18, {8, 15});
    build(crate, Solids{box({-5.5f, -6, 0}, {5.5f, 1, 8})}, std::vector<Surface>{[](const Touch& touch) {
              int x = whole(touch.place.x + 5.5f), z = whole(touch.place.z);
              bool top = touch.normal.z > 0.5f, frame = !top && (x < 2 || x > 8 || z < 1 || z > 6),
                   brace = !top && std::abs(x - 1 - z) < 1;
              return paint_of(ramps::wood, 1.1f + touch.lit * 3 + (frame || brace ? 0.9f : 0.0f) -
                                               (top && x % 4 == 3) + touch.edge * 0.4f);
          }});
    crate.outline(Painting::Line::inside);
    return crate;
}

Painting signpost() {
    Painting post(44, 44, {20, 40});
    Solids all{box({-2, -2, 0}, {2, 2, 34})};
    // The two slanted cuts meet at x = 17.5, halfway up at z = 24.5, and so turn the end of the
    // board into a point.
    all.push_back(box({-6, 2, 20}, {18, 3.6f, 29}).cut({1, 0, 1}, {15, 0, 27}).cut({1, 0, -1}, {15, 0, 22}));
    all.push_back(
        box({-17, 2, 10}, {5, 3.2f, 18}).cut({-1, 0, 1}, {-14, 0, 16}).cut({-1, 0, -1}, {-14, 0, 12}));
    build(post, all, std::vector<Surface>{timber(ramps::wood, 5)});
    for (int x : {-2, 0, 1, 4, 5, 7, 10}) post.put(x, -23, ramps::wood, 1);
    for (int x : {-11, -10, -8, -5, -4, -2}) post.put(x, -11, ramps::wood, 1);
    post.outline(Painting::Line::inside);
    return post;
}

// Flagstones that thin out towards the meadow.
Painting courtyard() {
    constexpr Ramp flags{0x3a3442, 0x51493e, 0x635545, 0x746550, 0x85755c, 0x968668};
    Painting ground(176, 92, {88, 46});
    for (int y = -46; y < 46; ++y)
        for (int x = -88; x < 88; ++x) {
            Vec2 at(x / 84.0f, y / 42.0f);
            float rim = glm::dot(at, at) + 0.24f * hills(x / 13.0f, y / 11.0f, 5);
            int row = whole((y + 46 + 0.8f * hills(x / 9.0f, y / 9.0f, 2)) / 8), shift = row * 5,
                column = (x + 200 + shift) / 13;
            int in_row = (y + 46) % 8, in_column = (x + 200 + shift) % 13;
            float loose = speck3(column, row, 4);
            // Stones drop out from rim 0.62 outwards: the threshold for loose is 0.47 at rim 0.8
            // and 0.99 at rim 1, past which nothing is laid.
            if (rim > 1 || (rim > 0.62f && loose < (rim - 0.62f) * 2.6f)) continue;
            bool joint = in_row == 0 || in_column == 0;
            float level = 2.6f + (speck3(column, row, 9) - 0.5f) * 1.1f +
                          0.5f * hills(x / 12.0f, y / 7.0f, 7) + (in_row == 1 || in_column == 1) * 0.5f -
                          (in_row == 7) * 0.5f;
            if (joint && speck3(x / 2, y, 2) < 0.3f)
                ground.put(x, y, ramps::oak, 2.5f);
            else
                ground.put(x, y, flags, joint ? 0.8f : level);
        }
    return ground;
}

}
