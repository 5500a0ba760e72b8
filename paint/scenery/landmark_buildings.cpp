/*
 * Paints whole buildings and monuments into a Painting that the caller supplies. Each painter
 * gathers shapes in a Solids list, passes it with a list of materials to build_at, then adds flat
 * details with put and shine. The trailing number on a box or roof picks its entry in that
 * material list, so the two must stay in step. Details come last because they lie over the
 * finished shapes, and some painters ask into.solid which pixels the stone already covers.
 */
#include "paint/scenery/landmark_buildings.hpp"

#include "paint/scenery/growing.hpp"
#include "paint/toolbox/ramps.hpp"

namespace qf::paint {

// Old boards behind two bands of iron. `up` is the height above the sill, `in` the distance from the stones
// around.
static void boards(Painting& into, int x, int y, float up, float in) {
    // Seven wear values on boards five pixels wide, so the pattern of boards repeats every 35
    // pixels.
    constexpr int board = 5;
    constexpr std::array worn{0.2f, -0.3f, 0.1f, -0.1f, 0.35f, -0.2f, 0.0f};
    // A band fills heights 10 to 13 of every 26, so bands sit at 10 to 13 and 36 to 39. Here up =
    // 37 gives 37 % 26 - 10 = 1, a row that can hold rivets, while -1 is the row just under a
    // band, darkened below.
    const int from_band = whole(up) % 26 - 10;
    const float shadow = 1.4f * (1 - smooth(0, 7, in));
    if (from_band >= 0 && from_band < 4) {
        const bool rivet = x % board == 2 && (from_band == 1 || from_band == 2);
        return into.put(x, y, ramps::iron, (rivet ? 3.8f : from_band == 3 ? 2.9f : 2.0f) - shadow);
    }
    const bool seam = x % board == 0, edge = x % board == 1, below_band = from_band == -1;
    // The integer division y / 5 keeps the value constant for five rows, so the grain shows as
    // short upright streaks and not as single dots.
    const float grain = (x * 7 + y / 5 * 3) % 11 == 0 ? -0.5f : 0;
    into.put(x, y, ramps::bark,
             seam ? 0.4f
                  : 2.5f + worn[static_cast<std::size_t>(x / board) % worn.size()] + 0.5f * edge -
                        0.8f * below_band + grain - shadow);
}

// A doorway in raw stone, with steps that lead down.
void doorway(Painting& into, const Ramp& ramp, const Ramp* light) {
    // All measures follow from the painting's size. shoulder + half is h - 8, so with the ground
    // at row h - 6 the top of the arch ends near row 2.
    int w = into.width(), h = into.height();
    // The seed depends only on the size, so doorways of equal size start from the same seed.
    Rng rng(w * 31 + h);
    float half = w * 0.5f - 3, inner = half * 0.56f, shoulder = h - half - 8.0f;
    Solids all;
    for (float side : {-1.0f, 1.0f})
        pier(all, {{side * (half + inner) / 2, 0}, (half - inner) / 2, 7, shoulder, 8}, rng);
    arch(all, {{0, -0.5f, shoulder}, inner, half, 7, 0, pi, 9}, rng);
    all.push_back(boulder({-half + 3, 2}, {5, 3, 5}, rng)),
        all.push_back(boulder({half - 4, 2}, {4, 3, 4}, rng));
    build_at(into, {w / 2, h - 6}, all,
             {stone({ramp, country(Biome::gloamfen).cover, 21, 0.12f, 0.5f, 1.4f})});
    // This must follow build_at: it fills just the opening, and into.solid tells which pixels the
    // stones already took.
    for (int y = 0; y < h - 4; ++y)
        for (int x = 0; x < w; ++x) {
            float u = (x + 0.5f - w / 2.0f) / inner, up = (h - 6) - y;
            // The opening's upper limit is a half circle of radius inner standing on the shoulder.
            // The max keeps the root valid for columns beyond the opening, which are skipped only
            // on the next line.
            float head = shoulder + inner * std::sqrt(std::max(0.0f, 1 - u * u));
            if (std::abs(u) >= 1 || up > head || into.solid(x, y)) continue;
            float deep = up / head;
            bool step = up < 14;
            // A null light means a closed doorway with boards. Otherwise the lowest 14 rows become
            // steps and the rest a glow from within.
            if (!light) {
                boards(into, x, y, up, std::min((1 - std::abs(u)) * inner, head - up));
            } else if (step) {
                // Each 3.5 rows of height lose 0.6 of brightness, so the steps run 2.6, 2.0, 1.4,
                // 0.8 from the front inwards, with a darker line every fourth row.
                into.put(x, y, ramp, 2.6f - whole(up / 3.5f) * 0.6f - (whole(up) % 4 == 0));
            } else {
                // The glow centres a third of the way up. At the cut-off of 0.3 its level is 0.3 *
                // 2.2 - 0.7, about zero, so it fades into the shade without a visible edge.
                float glimmer = 1.3f - glm::length(Vec2(u, (deep - 0.35f) * 2.2f));
                glimmer > 0.3f ? into.shine(x, y, *light, glimmer * 2.2f - 0.7f)
                               : into.put(x, y, ramps::shade, 0);
            }
        }
}

// A roofed shrine where hunters may rest.
void refuge(Painting& into) {
    // Material 0 is stone, 1 timber and 2 the roof's tiles, in the order of the list given to
    // build_at.
    Solids all{box({-26, -16, 0}, {26, 5, 4}, 0)};
    roof(all, {-25, 25, -17, 5, 28, 42}, 2);
    for (float x : {-21.0f, 17.0f})
        all.push_back(box({x, -2, 4}, {x + 4, 2, 30}, 1)),
            all.push_back(box({x, -14, 4}, {x + 4, -11, 34}, 1));
    all.push_back(box({-8, -10, 4}, {8, -4, 12}, 0));
    build_at(into, {32, 56}, all, {courses(keep_stone, 5, 8), timber(ramps::wood, 3), [](const Touch& touch) {
                                       // Height minus depth runs steadily up the slope, so tile
                                       // rows are four units of v. v / 4 * 3 moves the upright
                                       // joints by half a tile each row: v = 136 gives a shift of
                                       // 102 % 6 = 0, v = 140 gives 3. Adding 60 to x keeps the
                                       // remainder from going negative.
                                       int v = whole(touch.place.z - touch.place.y + 100);
                                       return paint_of(
                                           ramps::dark_crimson,
                                           1.6f + touch.lit * 3.4f - (v % 4 == 0) * 1.0f -
                                               ((whole(touch.place.x + 60) + v / 4 * 3) % 6 == 0) * 0.7f +
                                               touch.edge * 0.5f);
                                   }});
    // A flame that starts one pixel wide at the top row and fills all seven columns at the bottom,
    // centred on column 32 like the building.
    for (int y = 0; y < 8; ++y)
        for (int x = 0; x < 7; ++x)
            if (std::abs(x - 3) < 1 + y / 2.2f)
                into.shine(29 + x, 36 + y, ramps::flame, 5 - std::abs(x - 3) * 0.9f - (7 - y) * 0.2f);
}

// Builds only the frame from solids; the bell itself is painted row by row over it, hanging
// between the posts.
void bell(Painting& into) {
    Solids all{box({-25, -6, 0}, {25, 4, 4}, 0), box({-25, -4, 44}, {25, 2, 48}, 1)};
    for (float x : {-22.0f, 18.0f}) all.push_back(box({x, -3, 4}, {x + 4, 1, 45}, 1));
    build_at(into, {27, 54}, all, {courses(keep_stone, 4, 8), timber(ramps::wood, 5)});
    for (int y = 0; y < 27; ++y)
        for (int x = -15; x <= 15; ++x) {
            // The mouth flares from row 20 on: row 26 adds 7 * 0.8 = 5.6 to the body's 9.5, about
            // 15, which is why x runs to 15 either side.
            float half = 5 + 4.5f * smooth(0, 12, y) + (y > 19 ? (y - 19) * 0.8f : 0);
            if (std::abs(x) > half) continue;
            float u = x / half;
            into.put(27 + x, 11 + y, ramps::gold,
                     3.9f - 2.2f * std::abs(u + 0.35f) - (y == 19 || y == 5) * 1.2f - (y > 24),
                     Vec3(u, 0, 0.7f));
        }
    // The clapper starts at row 38, right below the bell's last row, 11 + 26 = 37.
    for (int y = 0; y < 4; ++y)
        for (int x = -2; x < 2; ++x) into.put(27 + x, 38 + y, ramps::iron, 3 - x * 0.6f);
}

// The water is an ellipse painted over the upper drum's top, so its centre and radii must be
// changed together with the drums.
void basin(Painting& into) {
    Solids all{drum({0, 0, 0}, 24, 9, 18), drum({0, 0, 9}, 26, 3, 18)};
    build_at(into, {26, 21}, all, {courses(keep_stone, 6, 9)});
    for (int y = -11; y <= 11; ++y)
        for (int x = -21; x <= 21; ++x) {
            Vec2 at(x / 21.0f, y / 11.5f);
            if (glm::dot(at, at) > 1) continue;
            // Inside the ellipse, the rows above this curve show the far inner wall instead of
            // water: above -9 in the middle, above -6 at the sides.
            bool far_rim = y < -6 - 3 * (1 - std::abs(at.x));
            far_rim ? into.put(26 + x, 10 + y, keep_stone, 1)
                    : into.put(26 + x, 10 + y, ramps::sky,
                               2.2f + 1.6f * (noise(x / 7.0f, y / 1.8f, 4) > 0.25f) - at.y * 0.5f);
        }
}

void milestone(Painting& into) {
    Rng rng(12);
    // Each cut takes a normal and a point on its plane and removes what lies on the normal's side,
    // so the box may start far taller than the finished stone.
    Solids all{box({-9, -5, -1}, {9, 3, 60})
                   .cut({0, 0.3f, 1}, {0, 3, 26})
                   .cut({0.8f, 0, 1}, {6, 0, 26})
                   .cut({-0.8f, 0, 1}, {-7, 0, 25}),
               boulder({11, 2}, {4, 3, 4}, rng), boulder({-11, 3}, {3, 2, 3}, rng)};
    build_at(into, {17, 31}, all, {stone({ramps::field_stone, ramps::oak, 31, 0.2f})});
    // Three worn lines of script. Adding at.y moves the gaps: columns 2 and 6 in the first line, 1
    // and 5 in the second, 0 and 4 in the third.
    for (Vec2i at : {Vec2i{13, 14}, Vec2i{13, 19}, Vec2i{13, 24}})
        for (int x = 0; x < 8; ++x)
            if ((x + at.y) % 4) into.put(at.x + x, at.y, ramps::field_stone, 1);
}

void oath_hall(Painting& into) {
    Solids all{box({-68, -34, 0}, {68, 4, 6}), box({-62, -30, 6}, {62, -18, 62}),
               box({-70, -34, 62}, {70, -12, 69})};
    // The six columns stand 22.8 apart, from -57 to 57, symmetric about the middle.
    for (int i = 0; i < 6; ++i) {
        float x = -57 + i * 22.8f;
        all.push_back(drum({x, -8, 6}, 5.5f, 52, 14)), all.push_back(box({x - 8, -13, 57}, {x + 8, -3, 62}));
    }
    all.push_back(box({-70, -16, 62}, {70, -2, 70}));
    // Both planes pass through the ridge at height 88 and drop 18 over 44, so they meet the box's
    // corners at 70, where the gable rests.
    all.push_back(
        box({-44, -14, 70}, {44, -3, 100}).cut({-18, 0, 44}, {0, 0, 88}).cut({18, 0, 44}, {0, 0, 88}));
    build_at(into, {71, 114}, all, {courses(keep_stone, 7, 13)});
    // Banners hang between the columns: column centres fall at 14 and 36.8, the first banner
    // covers 21 to 29. Number 2 is left out because the light stands there. From row 26 on a notch
    // widens from the middle, leaving two points.
    for (int i : {0, 1, 3, 4})
        for (int y = 0; y < 30; ++y)
            for (int x = 0; x < 9; ++x)
                if (y < 25 || std::abs(x - 4) >= y - 25)
                    into.put(21 + i * 23 + x, 58 + y, x == 0 || x == 8 ? ramps::gold : ramps::crimson,
                             3.2f - x * 0.2f - (y < 2));
    for (int y = 0; y < 34; ++y)  // the throne's light
        for (int x = -8; x <= 8; ++x)
            if (float top = 8 - std::sqrt(std::max(0.0f, 64.0f - x * x)); y > top)
                into.shine(71 + x, 62 + y, amber_light,
                           std::clamp(2.8f - std::abs(x) * 0.22f - (33 - y) * 0.03f, 0.0f, 4.0f));
}

// A tower narrowing in steps, each shape starting at the height where the one below ends; a gold
// cross is painted on its shaft afterwards.
void oath_side(Painting& into) {
    Solids all{box({-12, -14, 0}, {12, 4, 7}), box({-9, -11, 7}, {9, 2, 12}), drum({0, -5, 12}, 6, 26, 12),
               drum({0, -5, 38}, 4.6f, 8, 10)};
    build_at(into, {14, 60}, all, {courses(keep_stone, 9, 14, 0.2f)});
    for (int y = 0; y < 15; ++y) into.put(14, 24 + y, ramps::gold, 3), into.put(13, 24 + y, ramps::gold, 4);
    for (int x = -4; x <= 4; ++x) into.put(14 + x, 27, ramps::gold, 4);
}

void eclipse_gate(Painting& into) {
    Rng rng(99);
    const Country& land = country(Biome::eclipse_cliffs);
    Solids all;
    for (float side : {-1.0f, 1.0f}) pier(all, {{side * 62, 0}, 17, 14, 66, 11}, rng);
    arch(all, {{0, -1, 66}, 44, 70, 13, 0, pi, 15}, rng);
    // The cut slants the outer pillars' tops: from about 97 at the inner side to 71 at the outer,
    // whatever the box's height of 200.
    for (float side : {-1.0f, 1.0f})
        all.push_back(box({side * 78 - 8, -10, 0}, {side * 78 + 8, 0, 200})
                          .cut({side * 0.16f, 0, 0.1f}, {side * 78, 0, 84}));
    all.push_back(boulder({84, 4}, {9, 6, 9}, rng)), all.push_back(boulder({-84, 4}, {8, 6, 8}, rng));
    build_at(into, {96, 142}, all, {stone({land.stone, land.cover, 7, 0.06f, 0.5f, 1.4f})});
    for (int y = -44; y <= 44; ++y)  // a dark sun with a burning rim
        for (int x = -44; x <= 44; ++x) {
            // The angle picks one of some 56 sectors, and each sector gets its own ray length, so
            // the rim looks ragged.
            float out = glm::length(Vec2(x, y)),
                  ray = 2.5f * random3(whole((angle_of(Vec2(x, y)) + pi) * 9), 1, 4);
            int px = 96 + x, py = 76 + y;
            // Skipping solid pixels puts the sun behind the arch. Its centre, row 76, is the
            // arch's own centre: 142 - 66.
            if (into.solid(px, py) || out > 31 + ray) continue;
            if (out < 25)
                into.put(px, py, ramps::shade, out > 22 ? 1 : 0);
            else
                into.shine(px, py, land.glow, std::clamp(4.2f - (out - 25) * 0.55f, 0.0f, 4.0f));
        }
}

void eclipse_spire(Painting& into) {
    const Country& land = country(Biome::eclipse_cliffs);
    Rng rng(17);
    // The two side planes lean inwards and would meet at height 30 / 0.39, about 77; the third cut
    // slants the tip below that.
    Solids all{box({-15, -10, 0}, {15, 4, 200})
                   .cut({1, 0, 0.19f}, {15, 0, 0})
                   .cut({-1, 0, 0.2f}, {-15, 0, 0})
                   .cut({0.4f, 0.3f, 0.5f}, {3, 0, 70}),
               box({8, -6, 0}, {26, 5, 90})
                   .cut({1, 0, 0.3f}, {26, 0, 0})
                   .cut({-1, 0, 0.15f}, {8, 0, 0})
                   .cut({0.4f, 0.2f, 0.6f}, {18, 0, 36}),
               boulder({-22, 2}, {8, 5, 9}, rng)};
    build_at(into, {34, 88}, all, {stone({land.stone, land.cover, 11, 0.05f})});
    // A glowing crack that wanders around column 33, only where there is stone. Of every 11 rows
    // four are bright, four dimmer and three dark.
    for (int y = 24; y < 74; ++y)
        if (int x = 33 + whole(2.4f * noise(y * 0.13f, 2, 4)); into.solid(x, y) && y % 11 < 8)
            into.shine(x, y, land.glow, y % 11 < 4 ? 3 : 2);
}

}
