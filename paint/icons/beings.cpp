#include "paint/icons/forms.hpp"
#include "paint/icons/signs.hpp"

// Signs of bodies, living or dead.
namespace qf::paint::icons {

using namespace ramps;

Relief hand(const Ramp& skin_of) {
    Relief r;
    for (int i = 0; i < 4; ++i) {
        auto finger = static_cast<float>(i);
        form(r,
             limb({8 + 3.7f * finger, 14},
                  {5.6f + 4.9f * finger, i == 0   ? 5.6f
                                         : i == 3 ? 4.6f
                                                  : 2.6f},
                  2, 1.6f),
             skin_of, 2, 0.2f);
    }
    form(r, limb({8.6f, 20}, {2.8f, 13.4f}, 2.5f, 1.7f), skin_of, 2.2f, 0.6f);
    form(r, polygon({{6.8f, 12.6f}, {20.4f, 12.6f}, {20, 20}, {17, 26.4f}, {10, 26.4f}, {7, 20}}, 0.7f),
         skin_of, 4, 0.3f);
    return r;
}

Relief fist(const Ramp& skin_of) {
    Relief r;
    r.add(polygon({{8, 20}, {21, 20}, {21, 27}, {8, 27}}, 0.6f), leather, 2.4f, 0.2f);
    form(r, polygon({{5, 8}, {23, 8}, {23.6f, 17}, {21, 21.4f}, {8, 21.4f}, {5, 17}}, 0.8f), skin_of, 4,
         -0.2f);
    for (int i = 0; i < 4; ++i) {
        float x = 6.8f + 4.7f * static_cast<float>(i);
        form(r, limb({x, 5.8f}, {x, 12.4f}, 2.4f, 2.3f), skin_of, 2.2f, 0.5f);
    }
    form(r, limb({6, 16}, {15.6f, 17.4f}, 2.5f, 2.2f), skin_of, 2.2f, 0.7f);
    return r;
}

Relief eye(const Ramp& iris) {
    Relief r;
    Shape lids = within(disc({14, 22.4f}, 14), disc({14, 5.6f}, 14));
    r.add(grown(lids, 1.3f), night, 1.6f, 0.6f);
    r.add(lids, ivory, 3, 1);
    form(r, disc({14, 14}, 5), iris, 3.4f, 0.4f);
    r.add(oval({14, 14}, {1.6f, 3.4f}), night, 1, -2);
    r.shine(disc({12, 11.8f}, 1.1f), glint, 1, 3);
    return r;
}

Relief heart(const Ramp& flesh) {
    Relief r;
    Shape whole = melted(both(disc({8.6f, 10.4f}, 6), disc({19.4f, 10.4f}, 6)),
                         polygon({{3.6f, 13.4f}, {24.4f, 13.4f}, {14, 25.8f}}, 0.6f), 1.4f);
    form(r, whole, flesh, 5.6f, 0.3f);
    form(r, arc({8.8f, 10.6f}, 3.6f, 0.8f, 180, 260), flesh, 1, 2.2f);
    return r;
}

Relief skull(const Ramp& bone_of) {
    Relief r;
    form(r, polygon({{9, 17}, {19, 17}, {18.4f, 26}, {9.6f, 26}}, 0.5f), bone_of, 2, -0.3f).tone =
        [](Vec2 p) { return p.y > 21.6f && std::fmod(p.x + 39, 3.0f) < 0.9f ? -2.2f : 0.0f; };
    form(r, melted(oval({14, 10.8f}, {10.4f, 9}), disc({14, 17}, 5), 2), bone_of, 5, 0.3f);
    r.add(both(oval({9.6f, 13}, {2.9f, 3}), oval({18.4f, 13}, {2.9f, 3})), night, 1, -2.2f);
    r.add(polygon({{14, 16}, {15.6f, 19.4f}, {12.4f, 19.4f}}), night, 1, -1.6f);
    return r;
}

Relief thigh_bone(const Ramp& bone_of) {
    Relief r;
    r.turn = -32;
    Shape ends = both(both(disc({4.4f, 11.9f}, 2.7f), disc({4.4f, 16.1f}, 2.7f)),
                      both(disc({23.6f, 11.9f}, 2.7f), disc({23.6f, 16.1f}, 2.7f)));
    form(r, melted(limb({6, 14}, {22, 14}, 1.9f, 1.9f), ends, 1.4f), bone_of, 2.6f, 0.1f);
    return r;
}

Relief maw(const Ramp& teeth) {
    Relief r;
    r.add(oval({14, 14}, {13, 11.6f}), crimson, 2, 0.2f);
    r.add(oval({14, 14}, {10.8f, 9}), night, 3, -2.2f);
    for (int i = 0; i < 5; ++i) {
        float x = 4.6f + 4.7f * static_cast<float>(i), dip = 3.4f * std::sin(pi * (x - 1) / 26),
              length = i % 4 == 0 ? 4.4f
                       : i == 2   ? 5
                                  : 7.6f;
        form(r, polygon({{x - 2, 9.8f - dip}, {x + 2, 9.8f - dip}, {x, 9.8f - dip + length}}), teeth, 1,
             0.6f);
        form(r, polygon({{x - 2, 18.2f + dip}, {x + 2, 18.2f + dip}, {x, 18.2f + dip - length}}), teeth, 1,
             0.2f);
    }
    return r;
}

Relief claws(const Ramp& light) {
    Relief r;
    for (int i = 0; i < 3; ++i) {
        float x = 4 + 6.4f * static_cast<float>(i);
        form(r, polygon({{x + 7.6f, 1}, {x + 5.4f, 13}, {x - 2.4f, 26.6f}, {x + 1.4f, 12}}, 0.2f), light,
             1.6f, i == 1 ? 0.6f : 0);
    }
    return r;
}

Relief paw(const Ramp& fur_of) {
    Relief r;
    for (int i = 0; i < 4; ++i) {
        auto toe = static_cast<float>(i);
        Vec2 center(4.6f + 6.2f * toe, i % 3 ? 7.4f : 11.6f);
        r.add(polygon({center + Vec2(-1.4f, -2), center + Vec2(1.4f, -2), center + Vec2(0, -6.6f)}), ivory, 1,
              0.6f);
        form(r, oval(center, {2.8f, 3.6f}), fur_of, 2.6f, 0.3f);
    }
    form(r, melted(oval({14, 20}, {8, 5.4f}), disc({14, 17}, 4.6f), 2), fur_of, 4.4f, 0.3f);
    return r;
}

Relief wing(const Ramp& feathers) {
    Relief r;
    constexpr int rows = 6;
    for (int i = rows; i-- > 0;) {  // the topmost row covers the others
        auto row = static_cast<float>(i);
        Vec2 root(6 + 0.5f * row, 8 + 1.3f * row);
        Vec2 tip = root + direction_at((-8 + 15 * row) * pi / 180) * (19 - 2.2f * row);
        form(r, limb(root, tip, 2.6f, 2), feathers, 2, 0.9f - 0.25f * row);
    }
    form(r, path({{4, 23}, {3.6f, 12}, {8, 5}, {16, 2.6f}}, 2.6f, 1.6f), feathers, 2.2f, 0.7f);
    return r;
}

Relief feather(const Ramp& vane) {
    Relief r;
    r.turn = 40;
    form(r, polygon({{14, -4}, {19.6f, 3}, {20, 14}, {16, 22}, {12, 22}, {8, 14}, {9, 3}}, 0.5f), vane, 2.6f,
         0.3f)
        .tone = [](Vec2 p) {
        return std::fmod(p.y + std::abs(p.x - 14) + 40, 4) < 0.9f ? -1.2f : p.x < 14 ? 0.6f : -0.4f;
    };
    r.add(limb({14, 0}, {14, 30}, 0.45f, 0.8f), ivory, 0.9f, 0.7f);
    return r;
}

Relief moth(const Ramp& wings) {
    Relief r;
    for (float side : {-1.0f, 1.0f}) {
        auto from = [side](float x, float y) { return Vec2(14 + side * x, y); };
        form(r, polygon({from(1, 14), from(10, 16.4f), from(8.6f, 24), from(3.6f, 23)}, 1), wings, 2.6f,
             -0.5f);
        form(r, polygon({from(1, 11), from(9, 3.4f), from(13, 5), from(12, 14), from(4, 16)}, 0.8f), wings, 3,
             0.4f);
        r.shine(disc(from(8, 9.6f), 2), flame, 1.8f, 0.2f);
        r.add(path({from(1, 7.6f), from(3, 3), from(5.6f, 1.6f)}, 0.55f, 0.5f), pelt, 0.8f, 0.8f);
    }
    r.add(limb({14, 9}, {14, 21}, 2.1f, 1.3f), pelt, 2, 0.6f).tone = stripes(3, 0.3f, -0.7f);
    return r;
}

Relief bird(const Ramp& feathers) {
    Relief r;
    form(r, polygon({{4, 20}, {1, 26}, {9, 23}}, 0.4f), feathers, 1.6f, -0.7f);
    form(r, melted(oval({12.4f, 16.4f}, {8, 5.6f}), disc({18.6f, 8.6f}, 4.2f), 5), feathers, 4, 0.3f);
    r.add(polygon({{21.4f, 6.6f}, {27.4f, 8.8f}, {21.6f, 11}}), gold, 1, 0.8f);
    form(r, polygon({{5, 13.6f}, {14, 12}, {14.6f, 17}, {7, 22.4f}}, 0.6f), feathers, 1.8f, -0.8f);
    r.add(disc({19.6f, 7.8f}, 1.1f), night, 1, -1.4f);
    r.add(both(limb({12, 21}, {12, 26.4f}, 0.6f, 0.6f), limb({15.4f, 20.4f}, {15.4f, 26.4f}, 0.6f, 0.6f)),
          gold, 0.8f);
    return r;
}

Relief bull(const Ramp& fur_of) {
    Relief r;
    for (float side : {-1.0f, 1.0f}) {
        auto from = [side](float x, float y) { return Vec2(14 + side * x, y); };
        r.add(path({from(5, 9), from(10, 9.6f), from(12.6f, 6), from(12, 1.6f)}, 2.2f, 0.4f), ivory, 2, 0.4f);
        form(r, oval(from(7.8f, 13), {2.8f, 1.7f}), fur_of, 1.6f, -0.4f);
    }
    form(r, polygon({{7.6f, 8}, {20.4f, 8}, {19.4f, 17}, {18, 25}, {10, 25}, {8.6f, 17}}, 1), fur_of, 4.4f,
         0.4f);
    r.add(oval({14, 22.6f}, {4.8f, 3.4f}), snout, 2.6f, 0.5f);
    r.add(both(disc({12, 22}, 0.8f), disc({16, 22}, 0.8f)), night, 1, -1);
    r.shine(both(oval({10.8f, 14}, {1.3f, 1}), oval({17.2f, 14}, {1.3f, 1})), flame, 1, 0.6f);
    r.add(cut(disc({14, 25}, 2.6f), disc({14, 25}, 1.3f)), gold, 1, 0.6f);
    return r;
}

Relief figure(const Ramp& body) {
    Relief r;
    form(r, both(limb({10, 20}, {8, 26}, 3, 2.6f), limb({18, 20}, {20, 26}, 3, 2.6f)), body, 2.6f, -0.4f);
    form(r, both(limb({6.4f, 10.4f}, {3.6f, 19}, 2.9f, 2.5f), limb({21.6f, 10.4f}, {24.4f, 19}, 2.9f, 2.5f)),
         body, 2.6f, 0);
    form(r, polygon({{5.4f, 8.4f}, {22.6f, 8.4f}, {19.6f, 21}, {8.4f, 21}}, 1), body, 4, 0.2f);
    form(r, disc({14, 5.4f}, 4), body, 3.4f, 0.5f);
    r.shine(both(disc({12.4f, 5.4f}, 0.9f), disc({15.6f, 5.4f}, 0.9f)), glint, 1, 2);
    return r;
}

Relief egg(const Ramp& shell) {
    Relief r;
    form(r, melted(oval({14, 17}, {8.8f, 9.6f}), oval({14, 9}, {5.4f, 6.6f}), 5), shell, 7.5f, 0.5f).tone =
        [](Vec2 p) {
            struct Spot {
                Vec2 at;
                float radius;
            };
            for (const Spot& spot : {Spot{{9.5f, 12}, 1.7f},
                                     {{16.6f, 8}, 1.3f},
                                     {{18.2f, 15.4f}, 2},
                                     {{11.4f, 19.4f}, 2.2f},
                                     {{18, 22}, 1.5f},
                                     {{7.4f, 17.4f}, 1.1f}})
                if (glm::length(p - spot.at) < spot.radius) return 1.5f;
            return 0.0f;
        };
    return r;
}

Relief tusks(const Ramp& ivory_of) {
    Relief r;
    r.add(polygon({{8, 2}, {20, 2}, {22, 12}, {18, 20}, {10, 20}, {6, 12}}, 0.6f), bristle, 4, 0.6f);
    r.add(oval({14, 16.6f}, {5.4f, 4}), snout, 2.8f, 0.4f);
    r.add(both(disc({12, 16}, 0.9f), disc({16, 16}, 0.9f)), night, 1, -1);
    for (float side : {-1.0f, 1.0f}) {
        auto from = [side](float x, float y) { return Vec2(14 + side * x, y); };
        form(r, path({from(5, 20), from(9.6f, 21), from(12, 16), from(11, 9.6f)}, 2.5f, 0.4f), ivory_of, 2,
             0.5f);
    }
    r.shine(both(disc({10, 8}, 1.3f), disc({18, 8}, 1.3f)), flame, 1, 0.6f);
    return r;
}

}
