/*
 * Paints free-standing pieces and hangings into a painting from the caller. Column, plinth,
 * brazier and barricade are built from solids through build_at, with any glow added afterwards;
 * lantern, flag and sarcophagus are drawn directly in pixels. Several solid pieces rely on list
 * order: column recognises its shaft by position, and barricade matches each stake to its own
 * material. The solid pieces and the lantern use fixed coordinates, while flag and sarcophagus
 * adapt to the painting's size.
 */
#include "paint/scenery/landmark_furniture.hpp"

#include "paint/scenery/growing.hpp"
#include "paint/toolbox/ramps.hpp"

namespace qf::paint {

void column(Painting& into, const Ramp& ramp, bool crypt) {
    Solids all{box({-10, -5, 0}, {10, 5.5f, 4}), box({-8, -4.5f, 4}, {8, 4.5f, 7}),
               drum({0, 0, 7}, 6, 23, 14), box({-7, -4, 30}, {7, 4, 33}), box({-9, -4, 33}, {9, 4.5f, 37})};
    build_at(into, {15, 41}, all, {[&ramp](const Touch& touch) {
                 // Solid 2 is the drum, third in the list above, so reordering the list would move
                 // the grooves. The test on the normal keeps them off upward faces, and adding 30
                 // keeps the remainder positive.
                 bool fluted =
                     touch.solid == 2 && touch.normal.z < 0.5f && whole(touch.place.x + 30) % 3 == 0;
                 return paint_of(ramp, 0.9f + touch.lit * 4.6f + touch.edge * 0.6f - fluted * 0.9f +
                                           0.5f * noise(touch.place.x * 0.3f, touch.place.z * 0.15f, 5));
             }});
    if (!crypt) return;
    for (int y : {22, 27}) into.shine(14, y, violet_light, 2), into.shine(15, y + 1, violet_light, 1);
}

void plinth(Painting& into, const Ramp& ramp) {
    // Three boxes stacked without gaps, each starting at the height where the one below ends: 4,
    // then 9.
    Solids all{box({-12, -6, 0}, {12, 5, 4}), box({-9, -4.5f, 4}, {9, 3.5f, 9}),
               box({-11, -5.5f, 9}, {11, 4.5f, 11})};
    build_at(into, {13, 18}, all, {courses(ramp, 20, 40, 0.3f)});
}

void lantern(Painting& into, const Ramp& light) {
    for (int i = 0; i < 5; ++i)
        into.put(8 + i, i == 0 || i == 4 ? 2 : 1, ramps::iron, 3),
            into.put(8 + i, 3, ramps::iron, 2);  // its ring
    for (int y = 4; y < 7; ++y)
        for (int x = 10 - y + 1; x < 10 + y; ++x) into.put(x, y, ramps::iron, 4.4f - y * 0.4f - (x > 11));
    for (int y = 7; y < 19; ++y)
        for (int x = 5; x < 16; ++x) {
            bool bar = x == 5 || x == 15 || x == 10 || y == 18;
            // Brightness falls off from the centre at column 10, row 13.5; the smaller factor for
            // y makes the flame taller than wide.
            float flame = 4.4f - glm::length(Vec2((x - 10) * 0.8f, (y - 13.5f) * 0.6f)) * 0.72f;
            bar ? into.put(x, y, ramps::iron, x > 12 ? 1 : 2)
                : into.shine(x, y, light, std::clamp(flame, 0.0f, 4.0f));
        }
    for (int y = 19; y < 22; ++y)
        for (int x = 4 + (y - 19); x < 17 - (y - 19); ++x)
            into.put(x, y, ramps::iron, 3.4f - (x > 11) - (y - 19) * 0.8f);
    for (int y = 22; y < 26; ++y) into.put(10, y, ramps::iron, 2), into.put(9, y, ramps::iron, 3);
}

void flag(Painting& into, const Ramp& cloth, bool on_pole) {
    // On a pole the cloth starts right of the pole and is always 19 high; hanging from a rod it
    // fills the painting's height.
    int left = on_pole ? 4 : 1, wide = into.width() - left - 1, high = on_pole ? 19 : into.height() - 3;
    if (on_pole)
        for (int y = 0; y < into.height(); ++y)
            into.put(2, y, ramps::wood, 4), into.put(3, y, ramps::wood, 2);
    else
        for (int x = 0; x < into.width(); ++x)
            into.put(x, 1, ramps::gold, 3.6f - x * 0.06f), into.put(x, 2, ramps::wood, 1);
    for (int y = 0; y < high; ++y)
        for (int x = 0; x < wide; ++x) {
            int off = std::abs(2 * x - wide + 1) / 2;
            // Cuts the notch. On a pole it is deepest at mid-height: y = 9 drops the last 4
            // columns, y = 0 none. A hanging cloth loses its middle in the last 7 rows, one pixel
            // more per side each row.
            if (on_pole ? x > wide - 1 - std::min(y, high - 1 - y) / 2 && x > wide - 5
                        : y > high - 8 && off < y - high + 8)
                continue;
            // Adding the two distances gives a diamond; the hollow removes its middle, so only a
            // gold frame is left.
            bool trim = x == 1 || x == wide - 2, sign = off + std::abs(y - high / 2 + 2) < 6,
                 hollow = off + std::abs(y - high / 2 + 2) < 3;
            // Folds run across the cloth on a pole and down it when it hangs.
            float fold = 0.7f * std::sin((on_pole ? x : y * 0.5f) * 0.7f + 1);
            const Ramp& ramp = (sign && !hollow) || trim ? ramps::gold : cloth;
            into.put(left + x, 2 + y, ramp, 3.0f + fold - x * 0.05f);
        }
}

void sarcophagus(Painting& into, const Ramp& ramp, bool holy) {
    int w = into.width(), h = into.height();
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) {
            // The lid is widest at a quarter of its height, narrowing quickly to the head and
            // slowly to the foot. With h = 40 the first row is inset by 3, the last by 1.
            float taper = y < h / 4 ? (h / 4 - y) * 0.35f : (y - h / 4) * 0.06f;
            int edge = std::min(x, w - 1 - x) - whole(taper);
            if (edge < 0) continue;
            bool side = y >= h - 8;
            int middle = std::abs(2 * x - w + 1) / 2;
            // The star is centred at a third of the height and the trail starts ten rows lower.
            // With h = 40 it covers rows 23 to 31 and ends just above the front side, which begins
            // at 32.
            int off = middle + std::abs(y - h / 3), below = y - h / 3 - 9;
            bool sign = !side && ((off < 8 && off > 4) || off < 2 ||
                                  (middle < 1 && below > 0 && below < h / 4));  // a star over its trail
            float level = side       ? 1.4f - (y == h - 1)
                          : edge < 3 ? 5.0f - (x > w / 2) * 1.2f
                                     : 3.4f - (edge == 3) * 1.3f - 0.03f * x;
            if (sign && holy)
                into.shine(x, y, violet_light, middle < 1 ? 3 : 2);
            else
                into.put(x, y, sign ? ramps::gold : ramp,
                         sign ? 3 : level + 0.4f * noise(x * 0.2f, y * 0.2f, 2));
        }
}

void brazier(Painting& into, const Ramp& flame, int frame) {
    // The bowl is a drum on a thin post; the flame is drawn over it once it is built.
    Solids all{box({-5, -3, 0}, {5, 3, 2}), box({-1.5f, -1, 2}, {1.5f, 1, 9}), drum({0, 0, 9}, 7, 5, 14)};
    build_at(into, {12, 29}, all, {timber(ramps::iron, 3)});
    for (int x = -6; x <= 6; ++x) {
        float near = 1 - std::abs(x) / 7.0f,
              high = 3 + 12 * near * (0.72f + 0.42f * random3(x + 20, frame, 5));
        float sway = std::sin(frame * 2.1f) * 1.4f;
        // The sway grows with j, so the foot of the flame stays in the bowl while its tip moves.
        // Frame 0 has none, since sin(0) is 0.
        for (int j = 0; j < high; ++j)
            into.shine(12 + x + whole(sway * j / 12 + 0.5f), 15 - j, flame,
                       std::clamp(5.4f * near - 3.6f * j / high + 0.6f, 0.0f, 5.0f));
    }
}

// A log across the way, with stakes tipped with iron. Several are placed one behind the other.
void barricade(Painting& into) {
    constexpr float long_half = 16, tipped_from = 10;  // from a stake's middle
    constexpr Vec3 log{0, 0, 8}, east{0.72f, 0, 0.69f}, west{-0.72f, 0, 0.69f};
    auto stake = [&](float y, Vec3 way, int material) {
        const Vec3 middle = log + Vec3(0, y, 0), tip = middle + way * long_half;
        // Two planes through the tip, tilted to opposite sides, sharpen the stake to an edge.
        return pole(middle, way, 2.4f, long_half, material)
            .cut(unit(way + Vec3(0, 1, 0)), tip)
            .cut(unit(way - Vec3(0, 1, 0)), tip);
    };
    const Solids all{pole(log, {0, 1, 0}, 3.4f, 8.5f), stake(-3, east, 1), stake(1, west, 2)};
    auto wood = [=](Vec3 way) {
        // The inner function must copy way, because build_at calls it after wood has returned.
        return [=](const Touch& touch) {
            // Measures along the stake from its middle: beyond 10 of its 16 units it is iron. The
            // log passes a zero direction, so the product stays 0 and it never gets a tip.
            const bool tipped = glm::dot(touch.place - log, way) > tipped_from;
            return paint_of(tipped ? ramps::iron : ramps::leather,
                            1 + touch.lit * 2.6f + touch.edge * 0.5f + tipped);
        };
    };
    build_at(into, {17, 29}, all, {wood({0, 0, 0}), wood(east), wood(west)});
}

}
