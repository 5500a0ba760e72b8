#include "paint/bodies/beasts.hpp"
#include "paint/bodies/clays.hpp"
#include "paint/bodies/motion.hpp"

// Moving coils, and a hood that opens before it bites.
namespace qf::paint {

namespace {

struct Serpent {
    Clay scales, belly, hood;
    float spread;  // of the hood
    bool horns, fins;
};

Clay scaly(Ramp ramp) {
    return {.ramp = ramp, .gloss = 0.10f, .grain = 0.18f, .grain_size = {0.6f, 0.6f, 0.35f}, .lift = 0.04f};
}

// A horned one of the fen; a blood-red cobra; a river dragon with a fin down its back.
const std::array<Serpent, 3> serpents{{
    {scaly({0x0c1830, 0x12343e, 0x1c5648, 0x378048, 0x78b44e, 0xd4e674}),
     {.ramp = {0x2c2a44, 0x5a5a54, 0x94905c, 0xcfc672, 0xf2eaa0, 0xfffbdc}, .lift = 0.10f},
     {.ramp = {0x180f30, 0x33163e, 0x5c2244, 0x963a44, 0xd2684a, 0xf8b068}, .lift = 0.08f},
     0.85f,
     true,
     false},
    {scaly({0x140a22, 0x301230, 0x5c1c38, 0x94303e, 0xcc5c48, 0xf4a878}),
     {.ramp = ramps::linen, .lift = 0.10f},
     {.ramp = ramps::gold, .lift = 0.06f},
     1.7f,
     false,
     false},
    {scaly({0x10163a, 0x1c2e62, 0x2c5490, 0x4c88b4, 0x8cc4cc, 0xdcf6e4}),
     {.ramp = ramps::belly, .lift = 0.12f},
     {.ramp = ramps::rose, .lift = 0.08f},
     0.35f,
     false,
     true},
}};

}

ClayModel serpent(const Moment& moment) {
    using clays::ember, clays::ivory;
    const Serpent& kind = serpents[moment.species];
    const Clay &scales = kind.scales, &belly = kind.belly, &hood = kind.hood;
    const Motion k = motion(moment);
    const Stance s(0.55f), raised(1.0f);  // the raised part turns to the viewer, so that the hood is visible
    const float strike = k.strike(), draw = k.draw();

    // At rest it lies in a coil; it crawls in waves, and strikes out of the coil with its front half.
    struct Way {
        Vec3 coil, strike, draw;  // ahead, out, up
    };
    constexpr std::array<Way, 11> ways{{
        {{-14, 10, 1.0f}, {-18, 8, 1.0f}, {-13, 9, 1.0f}},
        {{-21, 2, 1.5f}, {-20, 0, 1.5f}, {-19, 2, 1.5f}},
        {{-14, -7, 2.2f}, {-13, -7, 2.2f}, {-13, -6, 2.2f}},
        {{-1, -9, 2.6f}, {-3, -8, 2.6f}, {-2, -8, 2.8f}},
        {{9, -2, 2.8f}, {5, -3, 2.8f}, {7, -2, 3.0f}},
        {{6, 7, 3.0f}, {2, 5, 3.0f}, {5, 6, 3.2f}},
        {{-5, 8, 3.6f}, {-6, 4, 3.6f}, {-5, 7, 4.0f}},
        {{-10, 1, 6.0f}, {-6, -2, 6.5f}, {-10, 1, 7.5f}},
        {{-5, -1, 11.5f}, {3, -2, 10.0f}, {-10, -1, 15.5f}},
        {{-1, 0, 18.0f}, {14, 0, 12.5f}, {-11, 0, 25.0f}},
        {{4, 0, 24.5f}, {25, 0, 11.5f}, {-5, 0, 34.0f}},
    }};
    std::array<Vec3, ways.size()> points;
    for (std::size_t i = 0; i < ways.size(); ++i) {
        auto n = static_cast<float>(i);
        Vec3 at =
            ways[i].coil + (ways[i].strike - ways[i].coil) * strike + (ways[i].draw - ways[i].coil) * draw;
        if (k.gait >= 0) {
            at = {-30 + n * 4.3f, std::sin(n * 1.5f + k.gait * tau) * 6.0f, 1.5f + n * 0.25f};
            if (i >= 8) at = {4 + (n - 8) * 2.6f, 0.4f * at.y, 7.5f + (n - 8) * 6.2f};
        }
        float sway = i < 7 ? 0.25f : (n - 6) * 0.5f;
        points[i] = s.at(at.x, at.z + k.breath * sway * 0.5f, at.y + k.tail * sway);
    }
    auto way = [&](float t) { return along(points, t); };
    auto girth = [](float t) {
        return t < 0.55f ? qf::lerp(0.5f, 3.7f, t / 0.55f) : qf::lerp(3.7f, 2.8f, (t - 0.55f) / 0.45f);
    };
    ClayModel m;
    for (int coil = 0; coil < 4; ++coil) {  // parts of their own, so that there is a crease between coils
        m.part();
        float from = static_cast<float>(coil) / 4;
        tube(
            m, 11, [&](float t) { return way(from + t / 4); }, [&](float t) { return girth(from + t / 4); },
            scales, 1.2f);
    }

    const Vec3 neck = way(1), rising = unit(way(0.99f) - way(0.86f)),
               look = unit(s.forward * (1 + strike) + raised.forward * (1 - strike * 0.8f) -
                           up * (0.40f - 0.5f * draw - k.head * 0.4f));
    const Vec3 aside = unit(glm::cross(up, look)), crown = unit(glm::cross(look, aside));
    m.part();  // plates down its throat
    for (int i = 0; i < 7; ++i) {
        float t = 0.80f + static_cast<float>(i) * 0.03f;
        Vec3 on = unit(way(t + 0.01f) - way(t - 0.01f)),
             out = unit(raised.forward - on * glm::dot(raised.forward, on));
        m.egg(way(t) + out * (girth(t) * 0.55f), {girth(t) * 0.72f, girth(t) * 0.6f, 1.3f},
              unit(on + out * 0.3f), aside, belly);
    }
    m.part();
    for (int i = 0; kind.fins && i < 12; ++i) {
        float t = 0.42f + static_cast<float>(i) * 0.045f;
        Vec3 on = unit(way(t + 0.01f) - way(t - 0.01f)),
             out = unit(up * 0.6f - raised.forward - on * glm::dot(up * 0.6f - raised.forward, on));
        m.limb(way(t) + out * (girth(t) * 0.7f), way(t) + out * (girth(t) + 3.8f + k.jaw) - on * 1.5f, 1.3f,
               0.2f, hood, 1.0f);
    }
    const float spread = kind.spread + 1.3f * k.jaw + 0.08f * k.breath;
    for (float side : {-1.0f, 1.0f}) {  // the hood
        Vec3 top = neck - rising * 0.5f + aside * (side * 2.0f), low = way(0.83f) + aside * (side * 2.0f);
        Vec3 wide = way(0.93f) + aside * (side * (4.0f + 5.5f * spread)) - raised.forward * (1.5f * spread);
        m.part();
        m.plate(top, wide, low, 0.9f, hood, 1.2f);
        m.limb(top, wide, 1.2f, 0.8f, scales, 0.8f);
        m.limb(wide, low, 0.8f, 1.2f, scales, 0.8f);
        Vec3 eye = lerp(lerp(top, low, 0.45f), wide, 0.5f);
        m.stamp(eye + raised.forward * 0.9f, {".1.", "121", ".1."},
                {Color(0), Color(0xffb050), Color(0xfff4b8)}, true, 4);
    }

    auto head = [&](float x, float z, float y) { return neck + look * x + crown * z + aside * y; };
    m.part();
    m.egg(head(1.5f, 0.8f, 0), {3.9f, 4.2f, 3.0f}, crown, aside, scales, 2);
    m.limb(head(3, 0.6f, 0), head(8.2f, -0.2f, 0), 3.0f, 1.9f, scales, 2);
    if (kind.horns)
        for (float side : {-1.0f, 1.0f})
            m.limb(head(1.5f, 2.8f, side * 2.4f), head(-3.5f, 5.2f, side * 3.8f), 1.1f, 0.15f, ivory, 0.4f);
    m.part();
    m.limb(head(1.5f, -1.6f, 0), head(7.2f, -2.4f - k.jaw * 3.6f, 0), 2.3f, 1.3f, belly, 1);
    m.part();
    for (float side : {-1.0f, 1.0f})
        m.limb(head(7.4f, -1.0f, side * 1.2f), head(7.2f, -4.2f - k.jaw, side * 1.3f), 0.6f, 0.12f, ivory);
    m.part();
    float flick = k.jaw > 0.3f ? 1 : std::max(0.0f, std::sin(k.phase + 0.5f));
    m.limb(head(8, -1.4f, 0), head(8 + 3.6f * flick, -1.9f, 0), 0.45f, 0.35f, ember);
    m.stamp(head(4.4f, 1.9f, 2.6f), {".11", "120"}, {Color(0x1a1030), Color(0xffc23c), Color(0xfff6b8)}, true,
            3);
    return m;
}

}
