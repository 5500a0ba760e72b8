#include "paint/scenery/houses.hpp"

#include "paint/scenery/growing.hpp"
#include "paint/scenery/masonry.hpp"
#include "paint/toolbox/ramps.hpp"

namespace qf::paint {

namespace {

constexpr Ramp beams{0x21182a, 0x3a2834, 0x573a39, 0x7a5543, 0xa27a54};

enum HousePart { base, wall, roof, gable };
constexpr float dormer_half = 9, dormer_top = 45, dormer_front = -5;  // the top is measured from the eave

Dab wood(const Touch& touch, float lighter) {
    return paint_of(beams, std::clamp(0.6f + touch.lit * 3.2f + lighter, 0.0f, 4.0f));
}

// Two slabs that meet over x, their ridge running away from the viewer.
void slopes(Solids& into, float x, float half, float rise, float top, float back, float front) {
    for (float side : {-1.0f, 1.0f}) {
        PlaneSolid slab =
            box({side < 0 ? x - half : x, back, 10}, {side < 0 ? x : x + half, front, 300}, roof);
        into.push_back(
            slab.cut({side * rise, 0, half}, {x, 0, top}).cut({-side * rise, 0, -half}, {x, 0, top - 5}));
    }
}

void small_gable(Solids& into, float x, float half, float top, float back, float front) {
    into.push_back(box({x - half, back, 0}, {x + half, front, 300}, gable)
                       .cut({-28, 0, 20}, {x, 0, top - 4})
                       .cut({28, 0, 20}, {x, 0, top - 4}));
    slopes(into, x, half + 6, (half + 6) * 1.4f, top, back, front + 5);
}

void chimney(Solids& into, float x, float y, float foot, float top) {
    into.push_back(box({x - 6, y - 6, foot}, {x + 6, y + 5, top}, base));
    into.push_back(box({x - 8, y - 8, top - 3}, {x + 8, y + 7, top + 2}, base));
}

Solids shape(const HouseLook& look) {
    Solids all;
    float w = look.half, depth = look.depth, eave = look.eave, ridge = look.ridge;
    all.push_back(box({-w - 1, -depth, 0}, {w + 1, 1, 8}, base));
    if (look.gable_front) {
        float half = w + 6, rise = (ridge - eave + 6) * half / w;
        all.push_back(box({-w, -depth, 0}, {w, -1, 300}, gable)
                          .cut({-rise, 0, half}, {0, 0, ridge - 3})
                          .cut({rise, 0, half}, {0, 0, ridge - 3}));
        slopes(all, 0, half, rise, ridge, -depth + 2, 7);
        for (float x : look.chimneys) chimney(all, x, -depth * 0.55f, eave, ridge + 7);
    } else {
        float middle = -depth / 2, front = 7, back = -depth - 8, rise = ridge - eave + 3;
        all.push_back(box({-w, -depth, 0}, {w, -1, eave}, wall).cut({0, -1, 1}, {0, middle, ridge - 2}));
        auto covering = [&](float left, float right, float edge) {
            all.push_back(box({left, back, eave - 16}, {right, edge, 300}, roof)
                              .cut({0, rise, front - middle}, {0, front, eave - 3})
                              .cut({0, -rise, middle - back}, {0, back, eave - 3})
                              .cut({0, -rise, middle - front}, {0, front, eave - 7}));
        };
        if (look.porch) {  // the eave stops at the gable over the door
            covering(-w - 8, look.door - 17.5f, front), covering(look.door - 17.5f, look.door + 17.5f, -6),
                covering(look.door + 17.5f, w + 8, front);
            small_gable(all, look.door, 17.5f, eave + 26, middle - 4, 4);
        } else {
            covering(-w - 8, w + 8, front);
        }
        for (float x : look.dormers)
            small_gable(all, x, dormer_half, eave + dormer_top, middle, dormer_front);
        for (float x : look.chimneys) chimney(all, x, middle - 4, eave, ridge + 18);
    }
    all.push_back(box({look.door - look.door_half - 3, 3, 0}, {look.door + look.door_half + 3, 9, 2.5f},
                      base));  // doorstep
    return all;
}

// Courses follow the slope; on side slopes they run away from the viewer.
Surface roofing(const HouseLook& look) {
    return [&look](const Touch& touch) {
        Vec3 at = touch.place;
        float screen_y = at.y - at.z, w = look.half;
        bool side = std::abs(touch.normal.x) > 0.3f;
        if (touch.normal.z < 0.05f) return wood(touch, 0.4f + touch.edge * 0.5f);  // barge boards
        int u = whole(side ? at.y + 300 : at.x + 300), v = whole(side ? at.z * 1.1f : -screen_y);
        int row = v / 5, within = v % 5, column = (u + row * 3) / 6, joint = (u + row * 3) % 6;
        if (!side && std::abs(at.x) > w + 6.6f && random3(row, at.x > 0, 2) < 0.5f)
            return Dab{};  // ragged ends
        float level = 0.75f + touch.lit * 3.7f + (random3(column, row, 11) - 0.5f) +
                      0.9f * noise(at.x * 0.035f, screen_y * 0.05f, 17);
        level += side ? 0.1f
                      : -0.008f * at.x + 0.012f * (-screen_y - look.eave - 24);  // brighter towards the light
        if (within == 0)
            level -= 1.1f;  // the lower edge is in shadow
        else if (within == 1 && joint > 0 && joint < 5)
            level += 0.45f;
        if (joint == 0) level -= 0.7f;
        bool on_ridge = !side && at.z > look.ridge - 2.5f;
        if (on_ridge) level = u % 7 == 0 ? 2 : 4.2f;
        level += touch.edge > 0 ? 0.7f : touch.edge < 0 ? -0.9f : 0.0f;
        float low = (screen_y + look.eave + 16) * 0.010f + 0.35f * (random3(column, row, 4) - 0.5f);
        // Moss only grows in the light, and snow only melts there.
        const bool covered = noise(at.x * 0.06f, screen_y * 0.08f, 23) + low > 1 - look.moss;
        if (look.moss > 1 ? covered || touch.lit < 0.4f : covered && touch.lit > 0.2f)
            return paint_of(look.cover ? *look.cover : ramps::willow, std::clamp(level + 0.4f, 1.0f, 5.0f));
        return paint_of(*look.roof_ramp, std::clamp(level, 0.0f, 5.0f));
    };
}

bool is_beam(const HouseLook& look, const Touch& touch, bool in_gable) {
    int x = whole(touch.place.x), z = whole(touch.place.z), w = whole(look.half);
    if (in_gable) {
        bool main = look.gable_front;
        float middle = main ? 0 : look.door, half = main ? look.half : 17.5f;
        return std::abs(z - look.eave + 1) < 2 || std::abs(std::abs(touch.place.x - middle) - half) < 2;
    }
    if (look.skin != Skin::framed) return z > look.eave - 8 && look.skin == Skin::planks;
    if (z == 11 || z == 12 || z > look.eave - 8 || (look.eave > 48 && (z == 27 || z == 28))) return true;
    for (int post : {-w, -w + 14, -w / 4, w / 2, w - 1})
        if (std::abs(x - post) < 2) return true;
    int from_end = x < -w + 14 ? x + w : x > w - 15 ? w - 1 - x : 99;
    return from_end < 14 && z < 37 && std::abs(z - 13 - from_end * 2) < 2;  // braces
}

Surface walls(const HouseLook& look, bool in_gable) {
    return [&look, in_gable, blocks = courses(*look.wall_ramp, 6, 11)](const Touch& touch) {
        int x = whole(touch.place.x), z = whole(touch.place.z);
        if (is_beam(look, touch, in_gable))
            return wood(touch, 0.5f + (random3(x / 2, z / 6, 5) - 0.5f) * 0.8f);
        if (look.skin == Skin::stones) return blocks(touch);
        float level = 0.5f + touch.lit * 6 + 0.6f * noise(touch.place.x * 0.12f, touch.place.z * 0.16f, 5) -
                      (z < 12 ? 0.7f : 0.0f);
        if (look.skin == Skin::planks)
            level += (x & 3) == 0 ? -1.2f : (random3(x >> 2, 1, 6) - 0.5f) * 1.1f - 0.3f;
        return paint_of(*look.wall_ramp, std::clamp(level, 0.0f, 4.0f));
    };
}

// Old roofs sag between their ends.
Painting sagged(const Painting& house, const HouseLook& look) {
    Painting result(house.width(), house.height(), house.foot());
    for (int y = house.from().y; y < house.to().y; ++y)
        for (int x = house.from().x; x < house.to().x; ++x) {
            float u = x / (look.half + 8),
                  high = between(-look.eave + 6, -look.ridge - look.depth / 2, y + 0.0f);
            result.put(x, y, house.at(x, y - whole(3.5f * high * (1 - std::min(1.2f, u * u)) + 0.5f)));
        }
    return result;
}

// --- what is painted on the front ---

void paint_window(Painting& house, const HouseLook& look, const Window& window) {
    int x = window.x, y = -window.up - window.height, wide = window.width, high = window.height;
    for (int j = -2; j < high + 3; ++j)
        for (int i = -2; i < wide + 2; ++i)
            house.put(x + i, y + j, beams, j == -2 || i == -2 ? 4 : j > high ? 3 : 1);
    for (int j = 0; j < high; ++j)
        for (int i = 0; i < wide; ++i) {
            if (i == wide / 2 || j == high / 2) {
                house.put(x + i, y + j, beams, 0);
                continue;
            }
            float near = 1 - glm::length(Vec2(i - wide * 0.6f, j - high * 0.7f)) / (wide * 0.9f);
            house.shine(x + i, y + j, *look.light, std::clamp(1 + near * 3, 0.0f, 3.0f));
        }
    if (look.skin == Skin::stones || window.up > 25) return;
    for (int i = -3; i < wide + 3; ++i) {  // a box of flowers
        float q = random3(i, x, 4);
        house.put(x + i, y + high + 3, beams, 3), house.put(x + i, y + high + 4, beams, 1);
        if (q < 0.5f)
            house.put(x + i, y + high + 2, q < 0.35f ? Color(0xf2a0a8) : Color(0xfff0c0));
        else
            house.put(x + i, y + high + 2, ramps::oak, 3 + q * 2);
        if (q > 0.55f) house.put(x + i, y + high + 1, ramps::oak, 5);
    }
    if (look.gable_front || look.skin != Skin::framed || high < 10) return;
    for (int j = -1; j < high + 1; ++j)
        for (int i = 0; i < 4; ++i) {  // shutters
            house.put(x - 7 + i, y + j, *look.roof_ramp, i == 0 ? 4 : j % 3 == 0 ? 1.5f : 3);
            house.put(x + wide + 3 + i, y + j, *look.roof_ramp, i == 3 ? 1 : j % 3 == 0 ? 1.2f : 2.5f);
        }
}

void paint_round_light(Painting& house, const HouseLook& look, int middle, int y) {
    for (int j = -3; j <= 3; ++j)
        for (int i = -3; i <= 3; ++i) {
            int out = i * i + j * j;
            if (out > 11) continue;
            if (out > 5 || i == 0 || j == 0)
                house.put(middle + i, y + j, beams, out > 5 ? 3 : 1);
            else
                house.shine(middle + i, y + j, *look.light, 2.0f + (i + j > 0));
        }
}

void paint_door(Painting& house, const HouseLook& look) {
    float top = -look.door_top, half = look.door_half, foot = -look.door_foot + 6;
    for (int y = whole(top); y < foot; ++y)
        for (int x = whole(look.door - half); x <= look.door + half; ++x) {
            float u = (x + 0.5f - look.door) / half,
                  arch = top + half * (1 - std::sqrt(std::max(0.0f, 1 - u * u)));
            if (y < arch || std::abs(u) > 1) continue;
            bool frame = y < arch + 2.6f || std::abs(u) > 0.82f;
            float plank = (x % 4 == 0 ? -1.1f : 0) + (y == -6 || y == -18 ? -0.9f : 0);
            if (frame)
                house.put(
                    x, y, ramps::field_stone,
                    std::clamp(4 - u * 1.2f - (y > -10) + (random3(x / 4, y / 5, 8) - 0.5f), 1.0f, 5.0f));
            else
                house.put(x, y, beams, 2.4f + plank - (y < arch + 6) * 1.2f);
        }
    int ring = whole(look.door + half * 0.62f);
    house.put(ring, -14, Color(0xe8c070)), house.put(ring, -13, Color(0x9a6a40));
}

void paint_lantern(Painting& house, const HouseLook& look, int x, int y) {
    for (int j = -2; j < 7; ++j)
        for (int i = 0; i < 5; ++i) {
            bool iron = j <= 0 || j == 6 || i == 0 || i == 4;
            if (iron)
                house.put(x + i, y + j, ramps::iron, j < 0 ? 2 : j == 0 ? 3 : 1);
            else
                house.shine(x + i, y + j, *look.light, j < 3 ? 3 : 2);
        }
}

void paint_cloth(Painting& house, int x, int y, int wide, int high, const Ramp& cloth) {
    for (int j = 0; j < high; ++j)
        for (int i = 0; i < wide; ++i) {
            if (j == high - 1 && (i == 0 || i == wide - 1)) continue;
            float fold = std::sin((i + x) * 1.1f) * 0.8f;
            house.put(x + i, y + j, cloth,
                      std::clamp(3.4f + fold - i * 1.2f / wide - (j < 2) - 0.9f * j / high, 1.0f, 5.0f));
        }
}

void paint_banner(Painting& house, int x, int y, const Ramp& cloth) {
    for (int i = -2; i < 11; ++i) house.put(x + i, y - 1, beams, 3 - (i > 5));
    for (int j = 0; j < 24; ++j)
        for (int i = 0; i < 9; ++i) {
            if (j > 19 && std::abs(i - 4) < j - 19) continue;  // a notched end
            bool sign = std::abs(i - 4) + std::abs(j - 9) < 4 && std::abs(i - 4) + std::abs(j - 9) > 1;
            house.put(x + i, y + j, sign ? ramps::gold : cloth,
                      sign ? 3.5f : 3.6f - i * 0.25f - (j % 9 == 8) * 0.7f);
        }
}

// Logs that show their cut ends.
void paint_firewood(Painting& house, int middle) {
    constexpr float radius = 3.4f;
    for (int log = -1; log <= 1; ++log)
        for (int y = -3; y <= 3; ++y)
            for (int x = -3; x <= 3; ++x) {
                float out = glm::length(Vec2(x, y));
                if (out > radius) continue;
                float ring = out > 2.5f ? 0.8f : out > 1.5f ? 4.6f : out > 0.5f ? 3.4f : 4.2f;
                house.put(middle + 7 * log + x, y, ramps::bark, ring - 0.25f * static_cast<float>(x + y));
            }
}

}

Painting house(const HouseLook& look) {
    float top = look.gable_front ? look.depth + look.ridge : look.depth / 2 + look.ridge;
    int left = whole(look.half) + 16, high = whole(top) + 30;
    Painting house(2 * left, high + 14, {left, high});
    build(house, shape(look),
          std::vector<Surface>{courses(ramps::field_stone, 5, 9), walls(look, false), roofing(look),
                               walls(look, true)});
    if (!look.gable_front) house = sagged(house, look);
    house.tidy();
    house.outline(Painting::Line::inside);

    for (const Window& window : look.windows) paint_window(house, look, window);
    if (look.gable_front && look.ridge < 70) paint_round_light(house, look, 0, -whole(look.eave + 9));
    for (float x : look.dormers)
        paint_round_light(house, look, whole(x), whole(dormer_front - look.eave - dormer_top + 18));
    paint_door(house, look);
    bool right = look.gable_front != look.mirrored;
    paint_lantern(house, look, whole(look.door + (right ? look.door_half + 5 : -look.door_half - 10)), -28);
    int cloth_x = whole(look.cloths_from);
    if (!look.cloths.empty())
        for (int i = 0; i < 43; ++i) house.put(cloth_x - 1 + i, -32 + (i > 12 && i < 30), beams, 4);
    for (const Ramp* cloth : look.cloths)
        paint_cloth(house, cloth_x, -31, 9, 15 + cloth_x % 3 * 2, *cloth), cloth_x += 11;
    if (look.firewood != 0) paint_firewood(house, whole(look.firewood));
    if (look.banner) {
        float beside = look.mirrored ? -look.door_half - 17 : look.door_half + 8;
        paint_banner(house, whole(look.door + beside), -whole(look.eave) + 14, *look.banner);
    }
    return house;
}

// What is left when a great one has destroyed it: a corner of the back wall, the chimney, and the roof on the
// floor.
Painting ruined_house(const HouseLook& look) {
    enum Part { plinth, wood, tiles, wall, roof };
    const float w = look.half, depth = look.depth, high = 0.7f * look.eave;
    Painting ruin(2 * whole(w) + 32, whole(depth + look.eave) + 40,
                  {whole(w) + 16, whole(depth + look.eave) + 26});
    Rng rng(77 + static_cast<std::uint64_t>(w) + 3 * static_cast<std::uint64_t>(look.ridge));
    Solids all;
    all.push_back(box({-w - 1, -depth, 0}, {w + 1, 1, 4}, plinth));
    all.push_back(box({-w + 6, -depth + 6, 0}, {w - 6, -7, 5}, wood));
    for (float x = -w; x < w; x += 9) {  // the farther from the corner that still stands, the lower
        const float stands = high * (1 - 0.8f * (x + w) / (2 * w)) * rng.range(0.75f, 1.15f);
        all.push_back(box({x, -depth, 0}, {std::min(x + 9, w), -depth + 6, stands}, wall));
        const bool doorway = std::abs(x + 4 - look.door) < look.door_half + 5;
        if (!doorway) all.push_back(box({x, -6, 0}, {std::min(x + 9, w), 0, rng.range(5.0f, 12.0f)}, wall));
    }
    for (float y = -depth + 6; y < -8; y += 8) {
        const float gone = (y + depth) / depth;
        all.push_back(box({-w, y, 0}, {-w + 6, y + 8, high * (1 - 0.8f * gone)}, wall));
        all.push_back(box({w - 6, y, 0}, {w, y + 8, rng.range(6.0f, 13.0f)}, wall));
    }
    const float hearth = -0.45f * w, flue = w > 40 ? 7 : 5;
    all.push_back(box({hearth - flue, -depth + 5, 0}, {hearth + flue, -depth + 17, look.eave + 4}, plinth)
                      .cut({0.7f, 0, 1}, {hearth, 0, look.eave + 3}));
    auto fallen_roof = [&](Vec3 from, Vec3 to, Vec3 tilt) {
        const Vec3 middle = (from + to) / 2.0f;
        all.push_back(box({from.x, from.y, 5}, {to.x, to.y, 300}, roof)
                          .cut(tilt, middle)
                          .cut(-tilt, middle - Vec3(0, 0, 5))
                          .cut({1, 0.35f, 0}, {to.x - 2, middle.y, 0})
                          .cut({-1, 0.25f, 0}, {from.x + 2, middle.y, 0}));
    };
    fallen_roof({-0.24f * w, -0.85f * depth, 16}, {0.4f * w, -0.3f * depth, 22}, {0.2f, 0.55f, 1});
    fallen_roof({0.28f * w, -0.7f * depth, 12}, {0.88f * w, -0.12f * depth, 14}, {-0.3f, 0.3f, 1});
    for (int i = 0; i < 8; ++i) {  // rafters that fell across one another
        const Vec3 middle{rng.range(-0.65f, 0.75f) * w, rng.range(-0.75f, -0.1f) * depth,
                          rng.range(8.0f, 17.0f)};
        const float turn = rng.range(-0.6f, 0.6f);
        all.push_back(pole(middle, unit({std::cos(turn), std::sin(turn) * 0.7f, rng.range(-0.4f, 0.4f)}),
                           1.9f, rng.range(0.18f, 0.4f) * w, wood));
    }
    for (int i = 0; i < 16; ++i) {
        const float size = rng.range(2.5f, 6.0f);
        all.push_back(boulder({rng.range(-0.9f, 0.95f) * w, rng.range(-0.5f * depth, 5.0f)},
                              {size, size * 0.7f, size}, rng, i % 3 ? tiles : plinth));
    }
    build(ruin, all,
          std::vector<Surface>{courses(ramps::field_stone, 5, 9), timber(beams, 4),
                               stone({*look.roof_ramp, look.cover ? *look.cover : ramps::oak, 5, 0.15f}),
                               walls(look, false), roofing(look)});
    finish_masonry(ruin);
    return ruin;
}

// Poles and planks around a house that is being rebuilt. They grow by one storey at a time.
Painting scaffold(const HouseLook& look, int storeys) {
    constexpr int storey = 29, first = 24;
    const float w = look.half + 5, high = static_cast<float>(first + storeys * storey);
    Painting frame(2 * whole(w) + 16, whole(high) + 20, {whole(w) + 8, whole(high) + 8});
    Solids all;
    for (float x : {-w, 0.12f * w, w}) all.push_back(box({x - 1.5f, 4, 0}, {x + 1.5f, 7, high + 3}, 0));
    for (float z = 15; z < high; z += storey) all.push_back(box({-w - 4, 3, z}, {w + 4, 9, z + 2.5f}, 1));
    build(frame, all, std::vector<Surface>{timber(ramps::bark, 9), timber(beams, 4)});

    auto beam = [&](Vec2 from, Vec2 to) {
        const int steps = whole(glm::distance(from, to));
        for (int i = 0; i <= steps; ++i) {
            const Vec2 at = glm::mix(from, to, static_cast<float>(i) / static_cast<float>(steps));
            frame.put(whole(at.x), whole(at.y), ramps::bark, 4);
            frame.put(whole(at.x), whole(at.y) + 1, ramps::bark, 2);
        }
    };
    for (int i = 0; i <= storeys; ++i) {
        const float foot = i == 0 ? 7.0f : 20.0f - static_cast<float>(first + (i - 1) * storey + 7),
                    side = i % 2 ? -1.0f : 1.0f;
        beam({-w * side, foot - 2}, {0.12f * w - 12 * side, foot - 20});
    }
    const int ladder = whole(0.5f * w);
    for (int y = 7; y > -high - 2; --y)
        for (int x = 0; x < 8; ++x)
            if (x == 0 || x == 7 || y % 4 == 0) frame.put(ladder + x, y, beams, x == 7 ? 2 : 4);
    finish_masonry(frame);
    return frame;
}

}
