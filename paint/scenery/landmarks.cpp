#include "paint/scenery/landmarks.hpp"

#include "paint/scenery/growing.hpp"
#include "paint/scenery/masonry.hpp"
#include "paint/toolbox/ramps.hpp"

#include <array>

namespace qf::paint {

namespace {

const Ramp& keep_stone = country(Biome::duduzivor_keep).stone;
const Ramp& crypt_stone = country(Biome::veilbone_temple).stone;
constexpr Ramp amber_light{0x9c4a34, 0xd87a3c, 0xffb04c, 0xffdc84, 0xfff8d0};
constexpr Ramp violet_light{0x5a3cc8, 0x8a6cf0, 0xbca0ff, 0xe6d8ff, 0xffffff};
constexpr Ramp aqua_light{0x1c6a80, 0x2aa6a8, 0x5ce0c4, 0xb4ffe4, 0xf4fff8};

// Builds solids around a foot that lies at a point of the picture, and lays them into it.
void build_at(Painting& into, Vec2i foot, const Solids& solids, const std::vector<Surface>& surfaces) {
    Painting part(into.width(), into.height(), foot);
    build(part, solids, surfaces);
    part.tidy();
    part.outline(Painting::Line::inside);
    for (int y = 0; y < into.height(); ++y)
        for (int x = 0; x < into.width(); ++x)
            if (part.solid(x - foot.x, y - foot.y)) into.put(x, y, part.at(x - foot.x, y - foot.y));
}

// --- floors and cloths that lie flat ---

void carpet(Painting& into, const Ramp& cloth, const Ramp& trim) {
    int w = into.width(), h = into.height();
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) {
            int edge = std::min({x, y, w - 1 - x, h - 1 - y}), dx = std::abs(2 * x - w + 1) / 2,
                dy = std::abs(2 * y - h + 1) / 2;
            int star = std::max(dx, dy) + std::min(dx, dy) / 2,
                lattice = (x + y) % 22 < 2 || (x - y + 880) % 22 < 2;
            bool line = edge == 5 || edge == 6 || edge == 12 || (star > 38 && star < 42) ||
                        (star > 12 && star < 15) || star < 4;
            bool field = star > 42 && edge > 13 && lattice;
            float worn = 0.7f * hills(x * 0.06f, y * 0.06f, 4) + (speck3(x / 2, y, 6) - 0.5f) * 0.5f;
            if (edge < 2 && speck3(x / 3, y / 3, 2) < 0.3f) continue;
            into.put(x, y, line || field ? trim : cloth,
                     (line        ? 3.4f
                      : field     ? 2.3f
                      : star < 38 ? 1.9f
                                  : 2.6f) +
                         worn);
        }
}

void funerary_floor(Painting& into) {
    int w = into.width(), h = into.height();
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) {
            Vec2 at((x + 0.5f) * 2 / w - 1, (y + 0.5f) * 2 / h - 1);
            float out = glm::length(at), angle = angle_of(at * Vec2(1, h / static_cast<float>(w)));
            if (out > 0.98f) continue;
            int ring = whole(out * 9), stone_nr = whole((angle + pi) / tau * (6 + ring * 6));
            float within = out * 9 - ring, along = (angle + pi) / tau * (6 + ring * 6) - stone_nr;
            bool joint = within < 0.10f || along < 0.05f + 0.02f * (9 - ring), inlay = ring == 3 || ring == 7;
            float level = 3.0f + (speck3(stone_nr, ring, 5) - 0.5f) * 1.4f +
                          0.6f * hills(x * 0.07f, y * 0.07f, 3) + (within > 0.86f) * 0.6f;
            bool shines = inlay && std::abs(within - 0.5f) < 0.13f && stone_nr % 2;
            if (shines)
                into.shine(x, y, violet_light, 1.0f + (speck3(x / 3, y / 3, 1) > 0.6f));
            else
                into.put(x, y, inlay ? ramps::violet : crypt_stone,
                         joint   ? 1.0f
                         : inlay ? level * 0.7f
                                 : level);
        }
}

// A raised floor of stone with steps or a kerb before it.
void paved_court(Painting& into, const Ramp& ramp, const Ramp* inlay) {
    int w = into.width(), h = into.height(), face = 8;
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) {
            bool front = y >= h - face, rim = !front && (x < 4 || x >= w - 4 || y < 4 || y >= h - face - 3);
            int column = x / 13, row = y / 9;
            float level = front ? 1.7f - (y == h - 1) - (x % 13 == 0) * 0.8f + (y == h - face) * 1.2f
                                : 3.4f + (speck3(column, row, 2) - 0.5f) -
                                      (x % 13 == 0 || y % 9 == 0) * 1.0f + rim * 0.9f;
            Vec2 at((x - w / 2 + 0.5f) / (w * 0.3f), (y - (h - face) / 2 + 0.5f) / (h * 0.3f));
            float ring = glm::length(at);
            bool marked = inlay && !front && (std::abs(ring - 0.9f) < 0.1f || std::abs(ring - 0.35f) < 0.12f);
            into.put(x, y, marked ? *inlay : ramp, marked ? 3.4f : level);
        }
}

void dais(Painting& into) {
    int w = into.width(), h = into.height();
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) {
            int step = y / 10, inset = (4 - step) * 4, within = y % 10;
            if (x < inset || x >= w - inset) continue;
            bool tread = within < 6;
            bool carpet = std::abs(x - w / 2) < 17;
            float level = (tread ? 4.0f - 0.1f * within : 1.8f) - (x - inset) * 0.006f -
                          (!carpet && (x + step * 7) % 19 == 0) * 0.9f;
            if (carpet)
                into.put(x, y, std::abs(std::abs(x - w / 2) - 14) < 2 ? ramps::gold : ramps::crimson,
                         tread ? 3.2f : 1.8f);
            else
                into.put(x, y, keep_stone, level + (speck3(x / 19, step, 5) - 0.5f) * 0.7f);
        }
}

// --- walls ---

void wall_along(Painting& into, const Ramp& ramp, bool crypt) {
    for (int y = 0; y < 32; ++y)
        for (int x = 0; x < 24; ++x) {
            if (y < 10) {  // the top, seen from above: two merlons to a piece
                bool merlon = x % 12 < 7;
                if (!crypt && !merlon && y < 3) continue;
                float level = 4.6f - (merlon ? 0.0f : 1.0f) - (x % 12 == 6 || x % 12 == 0) * 0.7f -
                              (y == 9) * 0.8f + (y < 2) * 0.6f;
                into.put(x, y, ramp, level + (speck3(x / 12, 0, 3) - 0.5f) * 0.7f);
                continue;
            }
            int row = (y - 10) / 6, within = (y - 10) % 6, at = (x + row % 2 * 6) % 12,
                cell = (x + row % 2 * 6) % 24 / 12;
            float level = 2.7f - 0.045f * (y - 10) + (speck3(cell, row, 6) - 0.5f) * 1.1f -
                          (within == 5 || at == 0) * 1.2f + (within == 0) * 0.5f;
            bool slit = crypt && row == 1 && at > 4 && at < 8;
            slit ? into.shine(x, y, violet_light, within % 3 == 1 ? 1 : 0)
                 : into.put(x, y, ramp, y == 10 ? 1.2f : level, Vec3(0, 0.6f, 0.6f));
        }
}

void wall_down(Painting& into, const Ramp& ramp, bool crypt) {
    for (int y = 0; y < 24; ++y)
        for (int x = 0; x < 32; ++x) {
            bool parapet = x < 7 || x > 24;
            int row = y / 12;
            float level = parapet ? (y % 12 < 7 || crypt ? 4.9f : 3.2f) - (y % 12 == 7) * 1.5f -
                                        (x == 6 || x == 31) * 1.6f - (x > 24) * 0.5f
                                  : 3.2f - ((x + row * 4) % 9 == 0 || y % 6 == 0) * 1.0f +
                                        (speck3((x + row * 4) / 9, y / 6, 6) - 0.5f);
            if (x == 7 || x == 8) level -= 1.2f;  // the parapet's shadow
            into.put(x, y, ramp, level);
        }
}

void tower(Painting& into) {
    Solids all{box({-38, -30, 0}, {38, 8, 28})};
    for (int i = 0; i < 6; ++i) {
        float x = -38 + i * 13.2f;
        all.push_back(box({x, 2, 28}, {x + 8.5f, 8, 36})),
            all.push_back(box({x, -30, 28}, {x + 8.5f, -25, 36}));
    }
    for (int i = 0; i < 2; ++i)
        for (float x : {-38.0f, 32.0f})
            all.push_back(box({x, -20 + i * 11.0f, 28}, {x + 6, -13 + i * 11.0f, 36}));
    build_at(into, {40, 68}, all, {courses(keep_stone, 6, 12)});
    for (int x : {20, 55})
        for (int y = 0; y < 9; ++y)
            into.put(x, 54 + y, ramps::shade, 0), into.put(x + 1, 54 + y, ramps::shade, 1);
}

void grille(Painting& into) {
    for (int y = 0; y < 112; ++y)
        for (int x = 0; x < 24; ++x) {
            bool upright = x % 7 < 3 && x < 24,
                 cross = y % 14 < 3 && y > 5 && y<106, spike = y> 106 && x % 7 != 1;
            if ((!upright && !cross) || spike || (y < 2 && x % 7 != 1)) continue;
            bool rivet = x % 7 == 1 && y % 14 == 1;
            into.put(x, y, rivet ? ramps::gold : ramps::iron,
                     rivet ? 3.6f : 3.6f - x % 7 * (upright ? 0.8f : 0.1f) - (cross && y % 14 == 2) * 0.8f);
        }
}

void small_gate(Painting& into) {
    for (int y = 0; y < into.height(); ++y)
        for (int x = 0; x < into.width(); ++x) {
            bool iron = y % 9 == 3 || x < 1 || x == into.width() - 1;
            into.put(x, y, iron ? ramps::iron : ramps::wood, iron ? 3.0f : 2.8f - (x % 4 == 0) - 0.03f * y);
        }
}

// --- standing pieces ---

void column(Painting& into, const Ramp& ramp, bool crypt) {
    Solids all{box({-10, -6, 0}, {10, 6, 4}), box({-8, -5, 4}, {8, 5, 7}), drum({0, 0, 7}, 6, 23, 14),
               box({-8, -5, 30}, {8, 5, 33}), box({-10, -6, 33}, {10, 6, 36})};
    build_at(into, {15, 41}, all, {[&ramp](const Touch& touch) {
                 bool fluted =
                     touch.solid == 2 && touch.normal.z < 0.5f && whole(touch.place.x + 30) % 3 == 0;
                 return paint_of(ramp, 0.9f + touch.lit * 4.6f + touch.edge * 0.6f - fluted * 0.9f +
                                           0.5f * hills(touch.place.x * 0.3f, touch.place.z * 0.15f, 5));
             }});
    if (!crypt) return;
    for (int y : {22, 27}) into.shine(14, y, violet_light, 2), into.shine(15, y + 1, violet_light, 1);
}

void plinth(Painting& into, const Ramp& ramp) {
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
            if (on_pole ? x > wide - 1 - std::min(y, high - 1 - y) / 2 && x > wide - 5
                        : y > high - 8 && off < y - high + 8)
                continue;
            bool trim = x == 1 || x == wide - 2, sign = off + std::abs(y - high / 2 + 2) < 6,
                 hollow = off + std::abs(y - high / 2 + 2) < 3;
            float fold = 0.7f * std::sin((on_pole ? x : y * 0.5f) * 0.7f + 1);
            const Ramp& ramp = (sign && !hollow) || trim ? ramps::gold : cloth;
            into.put(left + x, 2 + y, ramp, 3.0f + fold - x * 0.05f);
        }
}

void sarcophagus(Painting& into, const Ramp& ramp, bool holy) {
    int w = into.width(), h = into.height();
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) {
            float taper = y < h / 4 ? (h / 4 - y) * 0.35f : (y - h / 4) * 0.06f;
            int edge = std::min(x, w - 1 - x) - whole(taper);
            if (edge < 0) continue;
            bool side = y >= h - 8;
            int middle = std::abs(2 * x - w + 1) / 2;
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
                         sign ? 3 : level + 0.4f * hills(x * 0.2f, y * 0.2f, 2));
        }
}

// A doorway in raw stone, with steps that lead down.
void doorway(Painting& into, const Ramp& ramp, const Ramp* light) {
    int w = into.width(), h = into.height();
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
    for (int y = 0; y < h - 4; ++y)
        for (int x = 0; x < w; ++x) {
            float u = (x + 0.5f - w / 2.0f) / inner, up = (h - 6) - y;
            float head = shoulder + inner * std::sqrt(std::max(0.0f, 1 - u * u));
            if (std::abs(u) >= 1 || up > head || into.solid(x, y)) continue;
            float deep = up / head;
            bool step = up < 14;
            if (!light) {
                bool iron = x % 6 == 0 || y % 9 == 0;
                into.put(x, y, iron ? ramps::iron : ramps::wood, iron ? 2.6f : 1.8f - deep * 0.6f);
            } else if (step) {
                into.put(x, y, ramp, 2.6f - whole(up / 3.5f) * 0.6f - (whole(up) % 4 == 0));
            } else {
                float glimmer = 1.3f - glm::length(Vec2(u, (deep - 0.35f) * 2.2f));
                glimmer > 0.3f ? into.shine(x, y, *light, glimmer * 2.2f - 0.7f)
                               : into.put(x, y, ramps::shade, 0);
            }
        }
}

// A roofed shrine where hunters may rest.
void refuge(Painting& into) {
    Solids all{box({-26, -16, 0}, {26, 5, 4}, 0)};
    roof(all, {-25, 25, -17, 5, 28, 42}, 2);
    for (float x : {-21.0f, 17.0f})
        all.push_back(box({x, -2, 4}, {x + 4, 2, 30}, 1)),
            all.push_back(box({x, -14, 4}, {x + 4, -11, 34}, 1));
    all.push_back(box({-8, -10, 4}, {8, -4, 12}, 0));
    build_at(into, {32, 56}, all, {courses(keep_stone, 5, 8), timber(ramps::wood, 3), [](const Touch& touch) {
                                       int v = whole(touch.place.z - touch.place.y + 100);
                                       return paint_of(
                                           ramps::dark_crimson,
                                           1.6f + touch.lit * 3.4f - (v % 4 == 0) * 1.0f -
                                               ((whole(touch.place.x + 60) + v / 4 * 3) % 6 == 0) * 0.7f +
                                               touch.edge * 0.5f);
                                   }});
    for (int y = 0; y < 8; ++y)
        for (int x = 0; x < 7; ++x)
            if (std::abs(x - 3) < 1 + y / 2.2f)
                into.shine(29 + x, 36 + y, ramps::flame, 5 - std::abs(x - 3) * 0.9f - (7 - y) * 0.2f);
}

void bell(Painting& into) {
    Solids all{box({-25, -6, 0}, {25, 4, 4}, 0), box({-25, -4, 44}, {25, 2, 48}, 1)};
    for (float x : {-22.0f, 18.0f}) all.push_back(box({x, -3, 4}, {x + 4, 1, 45}, 1));
    build_at(into, {27, 54}, all, {courses(keep_stone, 4, 8), timber(ramps::wood, 5)});
    for (int y = 0; y < 27; ++y)
        for (int x = -15; x <= 15; ++x) {
            float half = 5 + 4.5f * smooth(0, 12, y) + (y > 19 ? (y - 19) * 0.8f : 0);
            if (std::abs(x) > half) continue;
            float u = x / half;
            into.put(27 + x, 11 + y, ramps::gold,
                     3.9f - 2.2f * std::abs(u + 0.35f) - (y == 19 || y == 5) * 1.2f - (y > 24),
                     Vec3(u, 0, 0.7f));
        }
    for (int y = 0; y < 4; ++y)
        for (int x = -2; x < 2; ++x) into.put(27 + x, 38 + y, ramps::iron, 3 - x * 0.6f);
}

void basin(Painting& into) {
    Solids all{drum({0, 0, 0}, 24, 9, 18), drum({0, 0, 9}, 26, 3, 18)};
    build_at(into, {26, 21}, all, {courses(keep_stone, 6, 9)});
    for (int y = -11; y <= 11; ++y)
        for (int x = -21; x <= 21; ++x) {
            Vec2 at(x / 21.0f, y / 11.5f);
            if (glm::dot(at, at) > 1) continue;
            bool far_rim = y < -6 - 3 * (1 - std::abs(at.x));
            far_rim ? into.put(26 + x, 10 + y, keep_stone, 1)
                    : into.put(26 + x, 10 + y, ramps::sky,
                               2.2f + 1.6f * (hills(x / 7.0f, y / 1.8f, 4) > 0.25f) - at.y * 0.5f);
        }
}

void milestone(Painting& into) {
    Rng rng(12);
    Solids all{box({-9, -5, -1}, {9, 3, 60})
                   .cut({0, 0.3f, 1}, {0, 3, 26})
                   .cut({0.8f, 0, 1}, {6, 0, 26})
                   .cut({-0.8f, 0, 1}, {-7, 0, 25}),
               boulder({11, 2}, {4, 3, 4}, rng), boulder({-11, 3}, {3, 2, 3}, rng)};
    build_at(into, {17, 31}, all, {stone({ramps::field_stone, ramps::oak, 31, 0.2f})});
    for (Vec2i at : {Vec2i{13, 14}, Vec2i{13, 19}, Vec2i{13, 24}})
        for (int x = 0; x < 8; ++x)
            if ((x + at.y) % 4) into.put(at.x + x, at.y, ramps::field_stone, 1);
}

void brazier(Painting& into, const Ramp& flame, int frame) {
    Solids all{box({-5, -3, 0}, {5, 3, 2}), box({-1.5f, -1, 2}, {1.5f, 1, 9}), drum({0, 0, 9}, 7, 5, 14)};
    build_at(into, {12, 29}, all, {timber(ramps::iron, 3)});
    for (int x = -6; x <= 6; ++x) {
        float near = 1 - std::abs(x) / 7.0f,
              high = 3 + 12 * near * (0.72f + 0.42f * speck3(x + 20, frame, 5));
        float sway = std::sin(frame * 2.1f) * 1.4f;
        for (int j = 0; j < high; ++j)
            into.shine(12 + x + whole(sway * j / 12 + 0.5f), 15 - j, flame,
                       std::clamp(5.4f * near - 3.6f * j / high + 0.6f, 0.0f, 5.0f));
    }
}

void barricade(Painting& into) {
    Solids all{log({0, 0, 4}, {1, 0, 0}, 2.5f, 16)};
    for (int i = 0; i < 6; ++i)
        all.push_back(log({-13 + i * 5.2f, 0, 8}, unit({i % 2 ? 0.35f : -0.35f, 0.25f, 1}), 1.8f, 9));
    build_at(into, {17, 19}, all, {timber(ramps::wood, 6)});
}

// --- the keep's oath hall and the cliffs' gate ---

void oath_hall(Painting& into) {
    Solids all{box({-68, -34, 0}, {68, 4, 6}), box({-62, -30, 6}, {62, -18, 62}),
               box({-70, -34, 62}, {70, -12, 69})};
    for (int i = 0; i < 6; ++i) {
        float x = -57 + i * 22.8f;
        all.push_back(drum({x, -8, 6}, 5.5f, 52, 14)), all.push_back(box({x - 8, -13, 57}, {x + 8, -3, 62}));
    }
    all.push_back(box({-70, -16, 62}, {70, -2, 70}));
    all.push_back(
        box({-44, -14, 70}, {44, -3, 100}).cut({-18, 0, 44}, {0, 0, 88}).cut({18, 0, 44}, {0, 0, 88}));
    build_at(into, {71, 114}, all, {courses(keep_stone, 7, 13)});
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
    for (float side : {-1.0f, 1.0f})
        all.push_back(box({side * 78 - 8, -10, 0}, {side * 78 + 8, 0, 200})
                          .cut({side * 0.16f, 0, 0.1f}, {side * 78, 0, 84}));
    all.push_back(boulder({84, 4}, {9, 6, 9}, rng)), all.push_back(boulder({-84, 4}, {8, 6, 8}, rng));
    build_at(into, {96, 142}, all, {stone({land.stone, land.cover, 7, 0.06f, 0.5f, 1.4f})});
    for (int y = -44; y <= 44; ++y)  // a dark sun with a burning rim
        for (int x = -44; x <= 44; ++x) {
            float out = glm::length(Vec2(x, y)),
                  ray = 2.5f * speck3(whole((angle_of(Vec2(x, y)) + pi) * 9), 1, 4);
            int px = 96 + x, py = 76 + y;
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
    for (int y = 24; y < 74; ++y)
        if (int x = 33 + whole(2.4f * hills(y * 0.13f, 2, 4)); into.solid(x, y) && y % 11 < 8)
            into.shine(x, y, land.glow, y % 11 < 4 ? 3 : 2);
}

}

const std::vector<Landmark>& landmarks() {
    static const std::vector<Landmark> all = [] {
        std::vector<Landmark> all{
            {"oath_runner", 150, 192, [](Painting& p) { carpet(p, ramps::dark_crimson, ramps::gold); }},
            {"funerary_floor", 259, 164, funerary_floor},
            {"grille", 24, 112, grille},
            {"surface_arch", 76, 85, [](Painting& p) { doorway(p, ramps::field_stone, &aqua_light); }},
            {"tower", 80, 78, tower},
            {"reliquary", 48, 68, [](Painting& p) { sarcophagus(p, ramps::gold, true); }},
            {"dungeon_arch_closed", 54, 64, [](Painting& p) { doorway(p, crypt_stone, nullptr); }},
            {"dungeon_arch_open", 54, 64, [](Painting& p) { doorway(p, crypt_stone, &violet_light); }},
            {"refuge", 64, 64, refuge},
            {"bell", 55, 60, bell},
            {"oath_dais", 106, 50, dais},
            {"column", 30, 48, [](Painting& p) { column(p, keep_stone, false); }},
            {"crypt_column", 30, 48, [](Painting& p) { column(p, crypt_stone, true); }},
            {"coffin", 32, 48, [](Painting& p) { sarcophagus(p, crypt_stone, false); }},
            {"court", 78, 46, [](Painting& p) { paved_court(p, keep_stone, nullptr); }},
            {"victory_court", 78, 46, [](Painting& p) { paved_court(p, keep_stone, &ramps::gold); }},
            {"basin", 52, 37, basin},
            {"milestone", 34, 36, milestone},
            {"standard", 28, 34, [](Painting& p) { flag(p, ramps::dark_crimson, true); }},
            {"victory_standard", 28, 34, [](Painting& p) { flag(p, ramps::sky, true); }},
            {"banner", 22, 33, [](Painting& p) { flag(p, ramps::crimson, false); }},
            {"keep_wall_h", 24, 32, [](Painting& p) { wall_along(p, keep_stone, false); }},
            {"crypt_wall_h", 24, 32, [](Painting& p) { wall_along(p, crypt_stone, true); }},
            {"gate_h", 16, 27, small_gate},
            {"lantern", 20, 26, [](Painting& p) { lantern(p, amber_light); }},
            {"violet_lantern", 20, 26, [](Painting& p) { lantern(p, violet_light); }},
            {"aqua_lantern", 20, 26, [](Painting& p) { lantern(p, aqua_light); }},
            {"keep_wall_v", 32, 24, [](Painting& p) { wall_down(p, keep_stone, false); }},
            {"crypt_wall_v", 32, 24, [](Painting& p) { wall_down(p, crypt_stone, true); }},
            {"plinth", 26, 23, [](Painting& p) { plinth(p, keep_stone); }},
            {"crypt_plinth", 26, 23, [](Painting& p) { plinth(p, crypt_stone); }},
            {"barricade", 34, 23, barricade},
            {"gate_v", 16, 16, small_gate},
            {"oath_hall", 142, 120, oath_hall},
            {"oath_side", 28, 68, oath_side},
            {"eclipse_gate", 192, 150, eclipse_gate},
            {"eclipse_spire", 68, 95, eclipse_spire},
        };
        for (int frame = 0; frame < 3; ++frame) {
            all.push_back({"amber_brazier_" + std::to_string(frame), 24, 32,
                           [frame](Painting& p) { brazier(p, ramps::flame, frame); }});
            all.push_back({"rally_brazier_" + std::to_string(frame), 24, 32,
                           [frame](Painting& p) { brazier(p, ramps::frost, frame); }});
        }
        return all;
    }();
    return all;
}

}
