#include "paint/scenery/growing.hpp"

#include <array>

namespace qf::paint {

void trunk(Painting& into, const Trunk& trunk, const Ramp& bark) {
    float w = trunk.width, h = trunk.height;
    constexpr std::array<float, 5> roots{-1.9f, -1.05f, 0.1f, 1.15f, 2.0f};
    for (int i : {0, 4, 1, 3, 2}) {
        float x = roots[static_cast<std::size_t>(i)] * w, down = i == 2 ? 0.2f : i % 2 ? 0.1f : -0.8f;
        bough(into, {{x * 0.22f, -8}, {x, down}, w * 0.44f, 0.7f}, bark, (2 - i) * 0.25f - 0.6f, 3 + i);
    }
    Vec2 middle(w * 0.12f + trunk.lean * 0.4f, -h * 0.5f);
    bough(into, {{0, -3}, middle, w * 0.70f, w * 0.58f}, bark, 0, 9);
    bough(into, {middle, {trunk.lean - w * 0.1f, -h}, w * 0.58f, w * 0.46f}, bark, -0.6f, 9);
    for (int i = 0; i < 4; ++i) {  // grooves
        int x = whole((i - 1.6f) * w * 0.36f), y = -5 - i * 5 % 9;
        for (int j = 0; j < 4 + i % 2 * 2; ++j)
            if (into.solid(x, y - j)) into.put(x, y - j, bark, 1.5f - (i > 1));
    }
}

void footing(Painting& into, float width, const Ramp& grass) {
    constexpr int blades = 8;
    for (int i = 0; i < blades; ++i) {
        int x = whole((i / 7.0f - 0.5f) * 2 * width + 3 * (random3(i, 1, 5) - 0.5f) + 0.5f);
        int high = 1 + whole(4.9f * random3(i, 4, 5)), lean = i < blades / 2 ? -1 : 1;
        for (int j = 0; j < high; ++j)
            into.put(x + (j > 1 ? lean : 0), 1 - j, grass, j == 0 ? 1.5f : j == high - 1 ? 4.5f : 3.0f);
    }
}

void finish_growth(Painting& painting) {
    painting.fill_holes();
    painting.tidy();
    painting.outline(Painting::Line::inside);
}

}
