#include "paint/scenery/rooms.hpp"

#include "paint/scenery/growing.hpp"
#include "paint/toolbox/ramps.hpp"

#include <array>

namespace qf::paint {

namespace {

constexpr Ramp floor_wood{0x3a2230, 0x5a3836, 0x7c5443, 0x9c7250, 0xb98c60, 0xd4aa78};
constexpr Ramp wall_wood{0x2c1c2c, 0x452c36, 0x624240, 0x815c4c, 0xa0785a, 0xc09a70};

// Paints right-angled things seen from the front. `level` returns each pixel's step on the ramp.
Painting flat(int width, int height, const Ramp& ramp, const std::function<float(int, int)>& level) {
    Painting painting(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) painting.put(x, y, ramp, level(x, y));
    return painting;
}

void fill(Painting& into, int x0, int y0, int width, int height, const Ramp& ramp, float level,
          float shade = 0.25f) {
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            float edge = (y == 0 || x == 0 ? 0.9f : 0.0f) - (y == height - 1 || x == width - 1 ? 0.9f : 0.0f);
            into.put(x0 + x, y0 + y, ramp, level + edge - shade * 2 * x / std::max(1, width));
        }
}

void bottle(Painting& into, int x, int foot, const Ramp& glass, int high) {
    for (int y = 0; y < high; ++y)
        for (int dx = 0; dx < 3; ++dx)
            if (y >= 2 || dx == 1) into.put(x + dx, foot - high + y, glass, y < 2 ? 2.0f : 4.0f - dx * 0.9f);
}

Painting floor_boards() {
    return flat(128, 12, floor_wood, [](int x, int y) {
        int row = y / 4, end = (x + row * 29) % 43;
        float grain = 0.5f * noise(x * 0.09f + row * 7, y * 0.8f, 3) +
                      (random3((x + row * 29) / 43, row, 5) - 0.5f) * 1.0f;
        return 2.6f + grain - (y % 4 == 3) * 1.2f - (end == 0) * 1.1f + (y % 4 == 0) * 0.35f;
    });
}

Painting planks() {
    return flat(40, 37, wall_wood, [](int x, int y) {
        float grain = 0.5f * noise(x * 0.7f, y * 0.08f, 8) + (random3(x / 5, 1, 5) - 0.5f) * 0.9f;
        bool rail = (y > 3 && y < 7) || y > 33;
        return rail ? 3.2f + grain * 0.4f - (y == 6 || y == 36) * 1.6f
                    : 2.0f + grain - (x % 5 == 4) * 1.1f + (y == 7) * -0.7f;
    });
}

Painting posts() {
    return flat(8, 39, wall_wood, [](int x, int y) {
        return 3.4f - std::abs(x - 2.5f) * 0.5f + 0.4f * noise(x * 0.8f, y * 0.1f, 4) -
               (x == 0 || x == 7) * 1.4f - (y % 13 == 0) * 0.6f;
    });
}

Painting front_wall() {
    return flat(73, 10, wall_wood, [](int x, int y) {
        if (y < 3) return 4.2f - y * 0.5f + 0.3f * noise(x * 0.1f, 1, 4);  // its cut top
        return 1.7f - (y == 9) * 0.8f - (x % 12 == 0) * 0.7f + 0.3f * noise(x * 0.1f, y * 0.7f, 6);
    });
}

Painting room_threshold() {
    return flat(27, 6, ramps::field_stone,
                [](int x, int y) { return 4.4f - y * 0.45f - (x % 9 == 0) - (y == 5); });
}

Painting stone_wall() {
    return flat(21, 33, ramps::slate, [](int x, int y) {
        int row = y / 6, at = (x + row * 5) % 11, wrapped = ((x + row * 5) % 21) / 11;
        return 2.3f + (random3(wrapped, row, 8) - 0.5f) * 1.0f - (y % 6 == 5 || at == 0) * 1.1f +
               (y % 6 == 0) * 0.6f;
    });
}

Painting cupboard() {
    Painting oak(37, 25);
    fill(oak, 0, 0, 37, 7, ramps::wood, 4);
    fill(oak, 1, 7, 35, 16, ramps::wood, 2.4f);
    for (int door : {2, 19}) fill(oak, door, 9, 16, 12, ramps::wood, 3);
    for (int x : {16, 20}) oak.put(x, 15, ramps::gold, 4), oak.put(x, 16, ramps::gold, 2);
    fill(oak, 2, 23, 4, 2, ramps::wood, 1), fill(oak, 31, 23, 4, 2, ramps::wood, 1);
    bottle(oak, 5, 5, ramps::venom, 5), bottle(oak, 10, 5, ramps::crimson, 4),
        bottle(oak, 28, 5, ramps::sky, 5);
    fill(oak, 16, 1, 8, 4, ramps::linen, 3);
    return oak;
}

Painting bench() {
    Painting oak(38, 20);
    fill(oak, 0, 4, 38, 7, ramps::wood, 3.8f);
    fill(oak, 1, 11, 36, 3, ramps::wood, 2);
    for (int x : {2, 32}) fill(oak, x, 14, 4, 6, ramps::wood, 1.6f);
    fill(oak, 6, 2, 6, 5, ramps::pelt, 3.6f), fill(oak, 7, 1, 4, 2, ramps::pelt, 4);
    for (int x = 0; x < 5; ++x)
        oak.put(20 + x, 5, ramps::linen, 4.0f - x % 2), oak.put(20 + x, 6, ramps::linen, 3);
    for (int y = 0; y < 4; ++y) oak.put(30, 1 + y, ramps::linen, 4), oak.put(31, 1 + y, ramps::linen, 3);
    oak.shine(30, 0, ramps::flame, 4), oak.shine(31, 0, ramps::flame, 3);
    return oak;
}

Painting glow() {
    Painting light(64, 64, {32, 32});
    for (int y = -32; y < 32; ++y)
        for (int x = -32; x < 32; ++x) {
            float near = std::max(0.0f, 1 - glm::length(Vec2(x + 0.5f, y + 0.5f)) / 31);
            if (near > 0) light.put(x, y, Color(1, 1, 1, near * near));
        }
    return light;
}

Painting rug(int pattern) {
    const std::array<const Ramp*, 4> cloths{&ramps::crimson, &ramps::fern, &ramps::violet, &ramps::ember};
    const std::array<const Ramp*, 4> trims{&ramps::gold, &ramps::linen, &ramps::sky, &ramps::teal};
    auto index = static_cast<std::size_t>(pattern);
    Painting rug(64, 32);
    for (int y = 0; y < 32; ++y)
        for (int x = 0; x < 64; ++x) {
            if ((x == 0 || x == 63) && y % 2) continue;  // fringes
            int edge = std::min({x, y, 63 - x, 31 - y});
            int dx = std::abs(2 * x - 63), dy = std::abs(2 * y - 31);
            int diamond = dx / 2 + dy;
            bool trim =
                edge == 2 || edge == 4 ||
                (pattern % 2 ? diamond % 14 < 3 && edge > 5 : (diamond > 16 && diamond < 20) || diamond < 5);
            if (x == 0 || x == 63)
                rug.put(x, y, ramps::linen, 3);
            else
                rug.put(x, y, trim ? *trims[index] : *cloths[index],
                        (trim ? 3.2f : 2.4f) + (random3(x / 2, y, 3) - 0.5f) * 0.8f - (y > 29) * 0.8f);
        }
    return rug;
}

// --- bays of the back wall ---

void shelf(Painting& bay, int y) { fill(bay, 2, y, 28, 2, ramps::wood, 3.6f); }

void hearth(Painting& bay) {
    for (int y = 4; y < 32; ++y)
        for (int x = 2; x < 30; ++x) {
            float u = (x - 15.5f) / 9, mouth = 16 - 6 * std::sqrt(std::max(0.0f, 1 - u * u));
            int row = y / 5, at = (x + row * 4) % 8;
            if (std::abs(u) < 1 && y > mouth + 2)
                bay.put(x, y, ramps::shade, 0);
            else
                bay.put(
                    x, y, ramps::field_stone,
                    3 + (random3((x + row * 4) / 8, row, 3) - 0.5f) * 1.4f - (y % 5 == 4 || at == 0) * 1.3f);
        }
    fill(bay, 0, 5, 32, 3, ramps::wood, 3.6f);
    for (int x = 9; x < 23; ++x) {
        float high = 4 + 7 * std::max(0.0f, 1 - std::abs(x - 15.5f) / 7) + 2 * random3(x, 1, 7);
        for (int j = 0; j < high; ++j)
            bay.shine(x, 30 - j, ramps::flame, 5 - 3.6f * j / high - std::abs(x - 15.5f) * 0.25f);
        bay.put(x, 31, ramps::wood, 1.0f + x % 3);
    }
}

void jars(Painting& bay) {
    shelf(bay, 12), shelf(bay, 23);
    const std::array<const Ramp*, 5> glass{&ramps::crimson, &ramps::venom, &ramps::sky, &ramps::gold,
                                           &ramps::violet};
    for (int i = 0; i < 6; ++i)
        bottle(bay, 4 + i * 4, 12, *glass[static_cast<std::size_t>(i % 5)], 4 + i * 3 % 4);
    for (int i = 0; i < 3; ++i) fill(bay, 4 + i * 9, 17, 6, 6, i % 2 ? ramps::leather : ramps::linen, 3);
}

void stack_barrels(Painting& bay) {
    shelf(bay, 10);
    for (int i = 0; i < 5; ++i) fill(bay, 4 + i * 5, 6, 3, 4, ramps::steel, 3);
    for (int i = 0; i < 2; ++i)
        for (int y = 14; y < 32; ++y)
            for (int x = 0; x < 13; ++x) {
                float belly = std::abs(x - 6.0f) / (6.6f - std::abs(y - 23) * 0.12f);
                if (belly > 1) continue;
                bool hoop = y == 17 || y == 28;
                bay.put(2 + i * 14 + x, y, hoop ? ramps::iron : ramps::wood,
                        (hoop ? 3.6f : 3.4f) - x * 0.17f - (x % 4 == 3 && !hoop) * 0.8f);
            }
}

void antlers(Painting& bay, const Ramp& cloth) {
    fill(bay, 10, 13, 12, 9, ramps::wood, 2.8f);
    for (float side : {-1.0f, 1.0f}) {
        bough(bay, {{15.5f + side * 2, 15}, {15.5f + side * 9, 9}, 1.4f, 1.0f}, ramps::ivory, 0.4f);
        bough(bay, {{15.5f + side * 9, 9}, {15.5f + side * 11, 2}, 1.0f, 0.6f}, ramps::ivory, 0.4f);
        bough(bay, {{15.5f + side * 6, 11}, {15.5f + side * 5, 5}, 0.9f, 0.6f}, ramps::ivory, 0.4f);
    }
    fill(bay, 13, 14, 6, 6, ramps::ivory, 3.6f);
    bay.put(14, 16, ramps::shade, 0), bay.put(17, 16, ramps::shade, 0);
    for (int x : {3, 25})
        for (int y = 8; y < 29; ++y)
            for (int i = 0; i < 5; ++i)
                bay.put(x + i, y, cloth, 3.4f - i * 0.4f - (y > 26) * 0.8f - (y % 7 == 0) * 0.8f);
}

void map_and_fire(Painting& bay) {
    fill(bay, 3, 2, 26, 17, ramps::linen, 3.3f);
    for (int x = 5; x < 27; ++x)
        bay.put(x, 10 + whole(3 * noise(x * 0.2f, 1, 4)), ramps::sky, 2),
            bay.put(x, 7 + whole(2 * noise(x * 0.3f, 5, 4)), ramps::fern, 2);
    bay.put(20, 6, ramps::crimson, 4), bay.put(21, 6, ramps::crimson, 3), bay.put(9, 14, ramps::crimson, 4);
    fill(bay, 9, 25, 14, 3, ramps::iron, 3.2f), fill(bay, 14, 28, 4, 4, ramps::iron, 2);
    for (int x = 10; x < 22; ++x) {
        float near = 1 - std::abs(x - 15.5f) / 7, high = 2 + 10 * near * (0.7f + 0.5f * random3(x, 2, 2));
        for (int j = 0; j < high; ++j)
            bay.shine(x, 24 - j, ramps::frost, std::clamp(5.4f * near - 3.4f * j / high + 0.8f, 0.0f, 5.0f));
    }
}

void window(Painting& bay) {
    fill(bay, 6, 4, 20, 20, ramps::wood, 3.4f);
    for (int y = 7; y < 21; ++y)
        for (int x = 9; x < 23; ++x)
            if (x == 15 || x == 16 || y == 13)
                bay.put(x, y, ramps::wood, 2);
            else
                bay.shine(x, y, ramps::sky, 3.6f - (x + y) * 0.05f);
    fill(bay, 5, 24, 22, 2, ramps::wood, 4);
}

void dyed_cloth(Painting& bay, const Ramp& cloth, int length) {
    fill(bay, 0, 3, 32, 2, ramps::wood, 3.6f);
    for (int y = 4; y < length; ++y)
        for (int x = 4; x < 28; ++x) {
            if (y == length - 1 && x % 3 == 0) continue;
            float fold = std::sin(x * 0.85f) * 1.0f;
            bay.put(x, y, cloth, 3.1f + fold - x * 0.03f - (y < 6) - 0.8f * y / length);
        }
}

Painting bay(int index) {
    Painting bay(32, 32);
    switch (index) {
        case 0: hearth(bay); break;
        case 1: stack_barrels(bay); break;
        case 2: jars(bay); break;
        case 3: antlers(bay, ramps::crimson); break;
        case 4: hearth(bay); break;
        case 5: window(bay); break;
        case 6: map_and_fire(bay); break;
        case 7: antlers(bay, ramps::fern); break;
        default: {
            const std::array<const Ramp*, 4> cloths{&ramps::crimson, &ramps::gold, &ramps::teal,
                                                    &ramps::violet};
            dyed_cloth(bay, *cloths[static_cast<std::size_t>(index - 8)], 22 + index * 5 % 8);
        }
    }
    return bay;
}

}

std::vector<RoomPiece> room_pieces() {
    std::vector<RoomPiece> pieces{{"boards", floor_boards},
                                  {"planks", planks},
                                  {"posts", posts},
                                  {"front_wall", front_wall},
                                  {"threshold", room_threshold},
                                  {"stone_wall", stone_wall},
                                  {"cupboard", cupboard},
                                  {"bench", bench},
                                  {"glow", glow}};
    for (int i = 0; i < 4; ++i) pieces.push_back({"rug/" + std::to_string(i), [i] { return rug(i); }});
    for (int i = 0; i < 12; ++i) pieces.push_back({"bay/" + std::to_string(i), [i] { return bay(i); }});
    return pieces;
}

}
