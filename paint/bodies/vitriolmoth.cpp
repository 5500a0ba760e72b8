#include "paint/bodies/beasts.hpp"
#include "paint/bodies/clays.hpp"
#include "paint/bodies/motion.hpp"

// A moth with wings like stained glass, which drip acid.
namespace qf::paint {

namespace {

using Edge = std::array<Vec2, 7>;  // of a wing: along the body and away from it

struct Moth {
    Clay wing, far_wing, fluff, rim, acid;
    Edge fore, hind;
    float eyes;  // the eyespots on its wings: their size
};

Clay scaled(Ramp ramp, float lift) {
    return {.ramp = ramp, .grain = 0.16f, .grain_size = {0.3f, 0.3f, 0.3f}, .lift = lift};
}
Clay fluffy(Ramp ramp) {
    return {.ramp = ramp, .grain = 0.3f, .grain_size = {0.9f, 0.9f, 0.5f}, .lift = 0.05f};
}

// A moth like dripping stained glass; an emperor with eyespots on its wings; a pale moth with tails.
const std::array<Moth, 3> moths{{
    {scaled({0x12243a, 0x1c4a42, 0x2f7c44, 0x66b43e, 0xb4de4c, 0xf2fa9a}, 0.14f),
     scaled({0x0e1a30, 0x163a3c, 0x235f40, 0x478e40, 0x86bc48, 0xc8e07c}, 0.10f),
     fluffy({0x2a1e3c, 0x584458, 0x8e7468, 0xc8ac80, 0xf0dcaa, 0xfffbe0}),
     {.ramp = {0x140c28, 0x1a1a3c, 0x1c2e4a, 0x224856, 0x35705c, 0x70a868}},
     {.ramp = ramps::venom, .glow = 0.95f},
     {{{-2, 8}, {-4, 15}, {0, 21}, {5, 23}, {9, 20}, {8, 11}, {3, 3}}},
     {{{-4, 2}, {-11, 4}, {-14, 9}, {-11, 13}, {-6, 14.5f}, {-2, 12}, {0, 6}}},
     1},
    {scaled({0x24102c, 0x4c2434, 0x80443c, 0xb87444, 0xe4ac5c, 0xffe49c}, 0.12f),
     scaled({0x1c0c28, 0x3a1c30, 0x643438, 0x925840, 0xbc8850, 0xe4c080}, 0.08f),
     fluffy(ramps::bristle),
     {.ramp = {0x140a20, 0x2a1430, 0x46203a, 0x6c3444, 0x9c5c54, 0xd09c78}},
     {.ramp = ramps::flame, .glow = 0.95f},
     {{{-5, 8}, {-8, 16}, {-4, 21}, {3, 22}, {10, 19}, {11, 11}, {4, 3}}},
     {{{-4, 2}, {-12, 3}, {-16, 8}, {-15, 13}, {-9, 16}, {-4, 13}, {0, 6}}},
     1.75f},
    {scaled({0x242c5c, 0x44689c, 0x74a4bc, 0xa8d8cc, 0xdcf8dc, 0xffffff}, 0.12f),
     scaled({0x1c2450, 0x345488, 0x5c88a8, 0x88b8b8, 0xb8dcc8, 0xecfce4}, 0.08f),
     fluffy(ramps::belly),
     {.ramp = {0x2c1448, 0x4c2468, 0x783c88, 0xa864a0, 0xd8a0bc, 0xffdce0}},
     {.ramp = ramps::gloam, .glow = 0.95f},
     {{{-2, 7}, {-3, 13}, {3, 20}, {11, 24}, {11, 19}, {8, 10}, {3, 3}}},
     {{{-5, 2}, {-13, 4}, {-25, 9}, {-27, 13}, {-13, 11}, {-6, 12}, {0, 6}}},
     0.8f},
}};

}

ClayModel vitriolmoth(const Moment& moment) {
    static const Clay vein{.ramp = ramps::bristle};
    const Moth& kind = moths[moment.species];
    const Clay &fluff = kind.fluff, &rim = kind.rim, &acid = kind.acid;
    const Motion k = motion(moment);
    const Stance s(0.62f);
    const float strike = k.strike(), draw = k.draw();
    const bool beats = k.gait >= 0 || moment.is("idle");
    // Two beats in a loop. Before it strikes, it raises its wings.
    const float beat = beats ? std::sin(k.phase * 2) : 1.25f * draw - strike;
    const Vec3 middle = s.at(k.push * 0.7f, 16 - beat * 1.4f + 1.2f * std::sin(k.phase) + draw * 2.5f, 0);
    const float lean = 0.30f - draw * 0.2f - strike * 0.35f;
    const Vec3 look = unit(s.forward * std::cos(lean) + up * std::sin(lean - 0.2f)),
               back = unit(glm::cross(look, s.aside));
    ClayModel m;

    auto pair_of_wings = [&](float side) {
        const float raised = 0.75f + 0.50f * beat;  // radians above the level
        const Vec3 out = unit(s.aside * (side * std::cos(raised)) + up * std::sin(raised));
        const Vec3 root = middle + look * 1.5f + back * 1.6f + s.aside * (side * 1.6f);
        const Clay& skin = side > 0 ? kind.wing : kind.far_wing;
        auto fan = [&](std::span<const Vec2> edge, Vec3 from) {  // along the body and away from it
            m.part();
            auto at = [&](Vec2 p) { return from + look * p.x + out * p.y; };
            for (std::size_t i = 0; i + 1 < edge.size(); ++i)
                m.plate(from, at(edge[i]), at(edge[i + 1]), 0.45f, skin, 0.3f);
            m.part();
            for (std::size_t i = 0; i + 1 < edge.size(); ++i)
                m.limb(at(edge[i]), at(edge[i + 1]), 0.95f, 0.95f, rim, 0.5f);
            for (std::size_t i = 1; i < edge.size(); i += 2) m.limb(from, at(edge[i]), 0.7f, 0.6f, rim, 0.5f);
        };
        fan(kind.hind, root - look * 2.0f);
        fan(kind.fore, root);
        m.part();
        m.egg(root + look * 3.0f + out * 15.0f, {2.6f * kind.eyes, 2.6f * kind.eyes, 0.9f},
              unit(glm::cross(look, out)), look, acid);
        m.egg(root - look * 9.0f + out * 8.5f, {1.7f * kind.eyes, 1.7f * kind.eyes, 0.9f},
              unit(glm::cross(look, out)), look, acid);
    };
    pair_of_wings(-1);
    m.part();
    m.limb(middle - look * 2.0f, middle - look * 9.5f - up * 1.5f, 3.0f, 1.3f, fluff, 1.5f);
    m.egg(middle, {3.7f, 3.5f, 4.0f}, look, s.aside, fluff, 1.5f);
    m.part();
    for (int i = 1; i < 4; ++i)
        m.limb(middle - look * (2.0f + static_cast<float>(i) * 2.0f) + s.aside * 2.0f - up * 1.4f,
               middle - look * (2.2f + static_cast<float>(i) * 2.0f) - up * 2.8f, 0.6f, 0.6f, vein);
    for (int i = 0; i < 3; ++i) {
        auto n = static_cast<float>(i);
        m.part();
        Vec3 hip = middle + look * (1.5f - n * 1.6f) + s.aside * 1.8f - back * 2.0f,
             joint = hip + s.aside * 2.0f + look * (1.5f + strike * 3) - up * 2.0f;
        m.limb(hip, joint, 0.7f, 0.55f, vein);
        m.limb(joint, joint - up * 3.2f + look * (strike * 4 - 0.6f), 0.55f, 0.2f, vein);
    }
    auto head = [&](float x, float z, float y) {
        return middle + look * (4.6f + x) + back * z + s.aside * y;
    };
    m.part();
    m.ball(head(0, 0, 0), 2.7f, fluff, 1);
    for (float side : {-1.0f, 1.0f}) {
        m.part();
        m.ball(head(0.8f, 0.5f, side * 1.9f), 1.35f, acid);
        m.part();
        Vec3 bend = head(3.6f, 4.0f, side * 3.2f), tip = head(2.6f, 7.6f + beat * 0.5f, side * 5.2f);
        m.limb(head(1.0f, 1.8f, side * 0.9f), bend, 0.5f, 0.7f, fluff, 0.3f);
        m.limb(bend, tip, 1.0f, 0.2f, fluff, 0.3f);
    }
    pair_of_wings(1);
    if (strike > 0.3f || draw > 0.3f) {  // the drop that it gathers and throws
        const float size = 1.1f + 1.2f * draw;
        m.part();
        m.egg(head(3.5f + strike * 7, -1 - draw, 0), {size, size, size * 1.3f}, look, s.aside, acid);
    }
    return m;
}

}
