#include "paint/icons/forms.hpp"
#include "paint/icons/signs.hpp"

// What is worn.
namespace qf::paint::icons {

using namespace ramps;

Relief helm(const Ramp& metal) {
    Relief r;
    r.add(polygon({{14, 5}, {18, 1.2f}, {24, 2.2f}, {25, 7}, {20, 8}, {16, 8}}, 0.5f), ember, 2.5f, 0.4f)
        .tone = [](Vec2 p) { return std::sin(p.x * 1.4f + p.y) > 0.3f ? -0.8f : 0.0f; };
    form(r,
         polygon({{4, 13},
                  {6, 7.4f},
                  {10, 4.6f},
                  {14, 3.8f},
                  {18, 4.6f},
                  {22, 7.4f},
                  {24, 13},
                  {24, 22},
                  {19.5f, 25.6f},
                  {14, 26.4f},
                  {8.5f, 25.6f},
                  {4, 22}},
                 0.4f),
         metal, 5.5f, -0.1f);
    r.add(both(polygon({{6, 13.4f}, {12.6f, 14.6f}, {12.6f, 18}, {7, 16.8f}}),
               polygon({{22, 13.4f}, {15.4f, 14.6f}, {15.4f, 18}, {21, 16.8f}})),
          night, 1.5f, -2.5f);
    r.add(both(limb({10.2f, 20.5f}, {10.2f, 23.6f}, 0.6f, 0.6f),
               both(limb({14, 20.8f}, {14, 24.2f}, 0.6f, 0.6f),
                    limb({17.8f, 20.5f}, {17.8f, 23.6f}, 0.6f, 0.6f))),
          night, 1, -2);
    r.add(both(limb({4.4f, 11.4f}, {14, 12.6f}, 1, 1.2f), limb({14, 12.6f}, {23.6f, 11.4f}, 1.2f, 1)), gold,
          1.3f, 0, 0.5f);
    r.add(limb({14, 4.4f}, {14, 19}, 1.15f, 0.8f), gold, 1.3f, 0.2f, 0.5f);
    r.shine(disc({14, 11.8f}, 1.5f), rune, 1.4f, 0.6f);
    return r;
}

Relief cuirass(const Ramp& metal) {
    Relief r;
    form(r,
         polygon({{7, 6},
                  {10, 5},
                  {14, 8.6f},
                  {18, 5},
                  {21, 6},
                  {22.4f, 13},
                  {21, 18},
                  {22, 25.4f},
                  {14, 27},
                  {6, 25.4f},
                  {7, 18},
                  {5.6f, 13}},
                 0.4f),
         metal, 4, -0.3f);
    r.add(polygon({{6.4f, 19}, {21.6f, 19}, {21.6f, 21.6f}, {6.4f, 21.6f}}), leather, 1.4f, 0.3f);
    form(r, limb({14, 9.8f}, {14, 18.4f}, 0.55f, 0.55f), metal, 1, -2.2f);
    r.add(both(arc({14, 2.6f}, 7.2f, 0.95f, 38, 142), limb({14, 10}, {14, 11}, 0.8f, 0.8f)), gold, 1.1f, 0.2f,
          0.5f);
    form(r, oval({5.6f, 8.4f}, {4.5f, 4.2f}), metal, 3.4f, 0.3f);
    form(r, oval({22.4f, 8.4f}, {4.5f, 4.2f}), metal, 3.4f, 0.1f);
    r.add(both(arc({5.6f, 8.4f}, 3.9f, 0.55f, 30, 170), arc({22.4f, 8.4f}, 3.9f, 0.55f, 10, 150)), gold, 0.9f,
          0.4f);
    r.add(polygon({{12, 18.6f}, {16, 18.6f}, {16, 22}, {12, 22}}, 0.3f), gold, 1.3f, 0.2f, 0.4f);
    return r;
}

Relief coat(const Ramp& cloth) {
    Relief r;
    form(r, polygon({{8, 5}, {4, 8}, {1.6f, 17}, {6, 19}, {8, 13}}, 0.5f), cloth, 2.4f, 0.2f);
    form(r, polygon({{20, 5}, {24, 8}, {26.4f, 17}, {22, 19}, {20, 13}}, 0.5f), cloth, 2.4f, -0.6f);
    form(r, polygon({{8, 4.4f}, {20, 4.4f}, {21, 14}, {23, 26.6f}, {5, 26.6f}, {7, 14}}, 0.4f), cloth, 4,
         0.1f)
        .tone = [](Vec2 p) { return p.y > 16 && std::sin(p.x * 1.5f) > 0.5f ? -0.9f : 0.0f; };
    r.add(polygon({{12.8f, 5}, {15.2f, 5}, {15.8f, 26.6f}, {12.2f, 26.6f}}), night, 1, -0.6f);
    form(r, polygon({{9, 2.6f}, {14, 9}, {19, 2.6f}, {20, 6}, {14, 12.4f}, {8, 6}}, 0.4f), cloth, 1.6f, 1.1f);
    r.add(limb({7.2f, 16.4f}, {20.8f, 16.4f}, 1.2f, 1.2f), leather, 1.2f, 0.5f);
    r.add(disc({14, 16.4f}, 1.9f), gold, 1.6f, 0.2f, 0.5f);
    return r;
}

static void put_boot(Relief& r, Vec2 corner, const Ramp& skin_of, float lift) {
    auto from = [corner](float x, float y) { return corner + Vec2(x, y); };
    Shape sole_line = polygon({{-9, -9}, {40, -9}, {40, corner.y + 18.2f}, {-9, corner.y + 18.2f}});
    Shape shoe = melted(limb(from(4.6f, 2), from(5.2f, 12), 4.1f, 3.7f),
                        limb(from(5.4f, 15.4f), from(14.4f, 16.8f), 3.9f, 2.6f), 3.4f);
    form(r, within(shoe, sole_line), skin_of, 3.4f, lift + 0.3f);
    r.add(polygon({from(1.2f, 17.6f), from(17, 17.6f), from(16.4f, 19.6f), from(1.2f, 19.6f)}), night, 1,
          -0.6f);
    r.add(limb(from(1.6f, 0.8f), from(8, 0.8f), 2.1f, 2.1f), ivory, 2, lift - 0.2f).tone = [](Vec2 p) {
        return std::sin(p.x * 2.6f) > 0.4f ? -0.8f : 0.0f;
    };
    r.add(limb(from(1.8f, 11), from(9, 12), 0.9f, 0.9f), gold, 1.1f, lift, 0.3f);
    r.add(disc(from(6.6f, 11.8f), 1.5f), gold, 1.4f, lift + 0.4f, 0.4f);
}

Relief boots(const Ramp& skin_of) {
    Relief r;
    put_boot(r, {9.4f, 3}, skin_of, -1);
    put_boot(r, {1.2f, 6.6f}, skin_of, 0.4f);
    return r;
}

Relief boot(const Ramp& skin_of) {
    Relief r;
    put_boot(r, {5, 4}, skin_of, 0.3f);
    return at(r, {14, 14}, 1.2f);
}

Relief glove(const Ramp& metal) {
    Relief r;
    for (int i = 0; i < 4; ++i) {
        auto finger = static_cast<float>(i);
        form(r,
             limb({8.2f + 3.3f * finger, 11}, {7.2f + 3.6f * finger, i == 0 || i == 3 ? 5.0f : 3.0f}, 1.9f,
                  1.55f),
             metal, 1.9f, 0.1f)
            .tone = [](Vec2 p) { return std::abs(p.y - 7.4f) < 0.55f ? -1.6f : 0.0f; };
    }
    form(r, limb({18, 17}, {23.6f, 11.2f}, 2.2f, 1.7f), metal, 2, -0.2f);
    form(r, polygon({{6.6f, 9.6f}, {18.8f, 9.6f}, {19.6f, 16}, {17.4f, 19}, {8.2f, 19}, {6, 16}}, 0.5f),
         metal, 3.4f);
    r.add(polygon({{8.6f, 18}, {17.4f, 18}, {20.6f, 26.6f}, {5.4f, 26.6f}}, 0.4f), leather, 3, 0.4f);
    r.add(limb({5.8f, 26}, {20.2f, 26}, 1.1f, 1.1f), gold, 1.2f, 0, 0.4f);
    r.add(limb({8, 18.8f}, {18, 18.8f}, 0.9f, 0.9f), gold, 1.1f, 0, 0.4f);
    r.shine(polygon({{12.8f, 11}, {15, 13.6f}, {12.8f, 16.2f}, {10.6f, 13.6f}}), rune, 1.6f, 0.2f);
    return r;
}

Relief hood(const Ramp& cloth) {
    Relief r;
    form(r,
         polygon({{13, 1},
                  {19, 3.4f},
                  {23.6f, 11},
                  {25, 20},
                  {26.4f, 26.8f},
                  {1.6f, 26.8f},
                  {3, 20},
                  {5, 10},
                  {9, 3.4f}},
                 0.4f),
         cloth, 4.6f, 0.4f)
        .tone = [](Vec2 p) { return p.y > 19 && std::sin(p.x * 1.3f + p.y * 0.3f) > 0.5f ? -0.9f : 0.0f; };
    r.add(oval({14, 14.4f}, {6, 7.6f}), night, 2, -2);
    form(r, cut(oval({14, 14.2f}, {7.3f, 9}), oval({14, 14.8f}, {5.8f, 7.6f})), cloth, 1.2f, 1.2f);
    r.shine(both(oval({11.6f, 14}, {1.3f, 0.8f}), oval({16.4f, 14}, {1.3f, 0.8f})), rune, 1, 0.6f);
    return r;
}

Relief mask(const Ramp& face) {
    Relief r;
    form(
        r,
        polygon({{3.6f, 5}, {14, 2}, {24.4f, 5}, {24.4f, 14}, {20, 22}, {14, 27}, {8, 22}, {3.6f, 14}}, 0.6f),
        face, 4.6f, 0.2f);
    r.add(both(oval({9.4f, 12}, {3.2f, 1.9f}), oval({18.6f, 12}, {3.2f, 1.9f})), night, 1, -2);
    r.add(limb({14, 11.6f}, {14, 16.6f}, 0.9f, 1.3f), face, 1, 0.8f);
    r.add(arc({14, 15.4f}, 5.4f, 0.6f, 50, 130), night, 1, -1);
    r.add(limb({18.4f, 15.4f}, {18, 19.4f}, 0.8f, 1.1f), teal, 1, 1);
    return r;
}

Relief crown(const Ramp& metal) {
    Relief r;
    form(r, polygon({{3, 8}, {8.6f, 14}, {14, 4.4f}, {19.4f, 14}, {25, 8}, {23, 23.4f}, {5, 23.4f}}, 0.4f),
         metal, 2.6f, 0.2f);
    form(r, limb({5.4f, 23}, {22.6f, 23}, 1.7f, 1.7f), metal, 1.6f, 0.7f);
    form(r, both(disc({14, 4}, 2), both(disc({3, 7.6f}, 1.7f), disc({25, 7.6f}, 1.7f))), metal, 1.7f, 1);
    r.add(polygon({{14, 13.6f}, {16.6f, 17}, {14, 20.4f}, {11.4f, 17}}), blood, 1, 1).tone = halves(14);
    r.add(both(disc({8, 18}, 1.1f), disc({20, 18}, 1.1f)), teal, 1, 1.4f);
    return r;
}

Relief shield(const Ramp& metal) {
    Relief r;
    Shape board = polygon(
        {{4, 4}, {14, 1.6f}, {24, 4}, {23.6f, 14}, {20, 21.6f}, {14, 26.8f}, {8, 21.6f}, {4.4f, 14}}, 0.5f);
    r.add(board, gold, 1.8f, 0.1f, 0.4f);
    form(r, grown(board, -2.4f), metal, 3.6f, 0.2f).tone = halves(14, 0.4f, -0.7f);
    r.add(disc({14, 12.4f}, 3.2f), gold, 2.8f, 0.1f, 0.6f);
    return r;
}

Relief amulet(const Ramp& gem) {
    Relief r;
    r.add(arc({14, 5.6f}, 8.6f, 0.75f, 12, 168), gold, 1, 0.2f, 0.3f);
    r.add(both(limb({5.6f, 7}, {6.6f, 1.4f}, 0.75f, 0.6f), limb({22.4f, 7}, {21.4f, 1.4f}, 0.75f, 0.6f)),
          gold, 1, 0.2f);
    r.add(polygon({{14, 12}, {20, 17.6f}, {14, 27}, {8, 17.6f}}, 0.6f), gold, 1.7f, 0, 0.5f);
    r.add(polygon({{14, 14.4f}, {17.9f, 17.9f}, {14, 24}, {10.1f, 17.9f}}), gem, 1, 1.2f).tone = [](Vec2 p) {
        if (p.y < 17.9f) return p.x < 14 ? 1.3f : 0.4f;
        return p.x < 14 ? -0.2f : -1.2f;
    };
    return r;
}

Relief ring(const Ramp& gem) {
    Relief r;
    r.add(cut(disc({14, 17.2f}, 8.8f), disc({14, 17.6f}, 6)), gold, 1.7f, 0, 0.5f);
    r.add(polygon({{8.4f, 6.4f}, {11, 3}, {17, 3}, {19.6f, 6.4f}, {14, 12.2f}}, 0.7f), gold, 1.2f, -0.2f);
    r.add(polygon({{9.4f, 6.3f}, {11.4f, 3.8f}, {16.6f, 3.8f}, {18.6f, 6.3f}, {14, 11}}), gem, 0.8f, 0.6f)
        .tone = [](Vec2 p) {
        if (p.y < 6.2f) return p.x < 15 ? 1.6f : 0.6f;
        return p.x < 12.4f ? 0.2f : p.x < 15.6f ? 0.9f : -1.0f;
    };
    return r;
}

}
