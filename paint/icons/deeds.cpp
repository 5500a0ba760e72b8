#include "paint/icons/forms.hpp"
#include "paint/icons/signs.hpp"

// Signs of what skills do.
namespace qf::paint::icons {

using namespace ramps;

Relief slash(const Ramp& light) {
    constexpr Vec2 middle{13.5f, 14.5f}, side{-0.7071f, 0.7071f};
    constexpr float half_length = 15.6f;
    // All three arcs meet in the same two points.
    auto round = [=](float radius) {
        return disc(middle + side * std::sqrt(radius * radius - half_length * half_length), radius);
    };
    Relief r;
    form(r, cut(round(18), round(50)), light, 3, -0.4f);
    form(r, cut(round(18), round(21)), light, 1.1f, 1.4f);
    return r;
}

Relief burst(const Ramp& light) {
    Relief r;
    form(r, cut(spikes({14, 14}, 10, 13.8f, 10.2f), disc({14, 14}, 8.4f)), light, 1.8f, 0);
    form(r, cut(disc({14, 14}, 6.4f), disc({14, 14}, 4.4f)), light, 1, -0.6f);
    form(r, disc({14, 14}, 2.6f), light, 2, 1);
    return r;
}

Relief breath(const Ramp& light) {
    constexpr Vec2 mouth{3, 25};
    constexpr int tongues = 4;
    Relief r;
    auto cone = [&](float reach, float half_degrees, float lift) {
        std::vector<Vec2> edge{mouth + Vec2(-1, 1)};
        for (int i = 0; i <= 2 * tongues; ++i) {
            float degrees = -45 + half_degrees * (static_cast<float>(i) / tongues - 1);
            edge.push_back(mouth + direction_at(degrees * pi / 180) * (i % 2 ? reach : reach * 0.78f));
        }
        form(r, polygon(edge, 0.4f), light, 3, lift);
    };
    cone(27, 33, -1.1f);
    cone(21.5f, 23, 0.2f);
    cone(15.5f, 15, 1.4f);
    return r;
}

Relief coil(const Ramp& light) {
    Relief r;
    for (int arm = 0; arm < 3; ++arm)
        for (int i = 0; i < 9; ++i) {
            auto on_arm = [arm](float t) {
                float angle = static_cast<float>(arm) * tau / 3 - 0.6f + 3.3f * t;
                return relief_center + direction_at(angle) * (12.4f - 9.4f * t);
            };
            auto width = [](float t) { return 0.5f + 2.3f * std::sin(t * 2.4f); };
            float from = static_cast<float>(i) / 9, to = static_cast<float>(i + 1) / 9;
            form(r, limb(on_arm(from), on_arm(to), width(from), width(to)), light, 1.9f, 0.2f);
        }
    form(r, disc({14, 14}, 3.4f), light, 3, 1);
    return r;
}

Relief bolt_of(const Ramp& light) {
    Relief r;
    form(r, limb({18, 10}, {4, 27}, 4.4f, 0.4f), light, 4, -1.2f);
    form(r, limb({17, 8}, {2, 18}, 3, 0.3f), light, 2.6f, -1);
    form(r, limb({20, 11}, {12, 26.6f}, 3, 0.3f), light, 2.6f, -1);
    form(r, disc({18.6f, 9.4f}, 7.2f), light, 6, 0.2f);
    return r;
}

Relief links(const Ramp& light) {
    Relief r;
    const std::vector<Vec2> stops{{4.4f, 21.6f}, {10.6f, 7.4f}, {17, 20.4f}, {23.6f, 6}};
    form(r, path(stops, 1.1f, 1.1f), light, 1.1f, -0.4f);
    for (Vec2 stop : stops) form(r, disc(stop, 3.5f), light, 3, 0.5f);
    return r;
}

Relief pool_of(const Ramp& light) {
    Relief r;
    form(r, cut(oval({14, 17}, {13, 8.4f}), oval({14, 17}, {10.4f, 6})), light, 1.4f, 0.2f);
    form(r, oval({14, 17}, {8.4f, 4.4f}), light, 4, -0.8f);
    for (Vec2 mote : {Vec2(7, 9), Vec2(14.6f, 4.6f), Vec2(21, 9.4f)})
        form(r, limb(mote, mote + Vec2(0, 4), 1.5f, 0.6f), light, 1.4f, 0.6f);
    return r;
}

Relief speed(const Ramp& light) {
    Relief r;
    for (int i = 0; i < 4; ++i) {
        auto row = static_cast<float>(i);
        form(r,
             limb({i % 2 ? 5.0f : 1.4f, 5.4f + 5.8f * row}, {i % 2 ? 21.0f : 15.0f, 5.4f + 5.8f * row}, 0.4f,
                  1.5f),
             light, 1.3f, 0.2f);
    }
    return r;
}

Relief target(const Ramp& light) {
    Relief r;
    form(r, cut(disc({14, 14}, 10.4f), disc({14, 14}, 8)), light, 1.2f, 0.6f);
    for (int i = 0; i < 4; ++i) {
        Vec2 out = direction_at(static_cast<float>(i) * pi / 2);
        form(r, limb(relief_center + out * 6.6f, relief_center + out * 13.0f, 1.1f, 1.1f), light, 1.1f, 0.8f);
    }
    form(r, disc({14, 14}, 2.2f), light, 1.8f, 1);
    return r;
}

Relief pulse(const Ramp& light) {
    Relief r;
    form(r,
         path({{0.8f, 15}, {8, 15}, {10.6f, 8.4f}, {14.4f, 21}, {17.4f, 12}, {19.6f, 15}, {27.2f, 15}}, 1.2f,
              1.2f),
         light, 1.2f, 1);
    return r;
}

Relief thread(const Ramp& light) {
    Relief r;
    form(r,
         path({{1.6f, 23}, {8, 25}, {12, 17}, {6, 10}, {11, 4}, {18, 9}, {16, 18}, {21, 22.4f}, {26.4f, 16}},
              1.1f, 1),
         light, 1.1f, 0.5f);
    return r;
}

Relief crackle(const Ramp& light) {
    Relief r;
    form(r, path({{12, 2}, {15.4f, 8}, {12, 13}, {16, 19}, {13.6f, 26}}, 1.2f, 1), light, 1.2f, 0.8f);
    form(r,
         both(limb({15.4f, 8}, {21.6f, 9.6f}, 1, 0.5f),
              both(limb({12, 13}, {5.4f, 15.4f}, 1, 0.5f), limb({16, 19}, {22, 22}, 1, 0.5f))),
         light, 1, 0.4f);
    return r;
}

Relief orbit(const Ramp& light) {
    Relief r;
    r.turn = -24;
    form(r, cut(oval({14, 14}, {13, 6.4f}), oval({14, 14}, {11.8f, 5.2f})), light, 0.8f, 0.4f);
    form(r, disc({25, 11}, 2.6f), light, 2.2f, 0.6f);
    return r;
}

Relief web(const Ramp& light) {
    Relief r;
    for (float radius : {12.6f, 8.0f})
        form(r,
             cut(spikes({14, 14}, 8, radius, radius * 0.84f),
                 spikes({14, 14}, 8, radius - 1.5f, radius * 0.84f - 1.5f)),
             light, 0.9f, 0.4f);
    for (int i = 0; i < 8; ++i)
        form(r,
             limb(relief_center, relief_center + direction_at((static_cast<float>(i) + 2) * pi / 4) * 13.0f,
                  0.6f, 0.6f),
             light, 0.7f, 0.2f);
    return r;
}

}
