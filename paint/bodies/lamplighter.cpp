#include "paint/bodies/clays.hpp"
#include "paint/bodies/cloth.hpp"
#include "paint/bodies/great_ones.hpp"
#include "paint/bodies/robe.hpp"

// Ysolde, who puts out the stars: on her back a ladder, with all the lanterns that she has collected.
namespace qf::paint {

namespace {

using namespace clays;

const Clay night_cloth{.ramp = {0x0e0b28, 0x1a1a48, 0x2c306c, 0x4a5896, 0x7c8cc0, 0xc0cee8}, .grain = 0.06f},
    cloak_lining{.ramp = {0x200e2c, 0x42183c, 0x702a4c, 0xa4465a, 0xd47868, 0xf8bc8c}},
    face{.ramp = {0x40305c, 0x746080, 0xb09aa4, 0xe0ccc0, 0xfbeedc, 0xffffff}, .lift = 0.16f},
    beard{.ramp = ramps::belly, .grain = 0.12f, .grain_size = {1, 1, 0.2f}, .lift = 0.12f},
    lamp_brass{.ramp = ramps::gold, .gloss = 0.2f, .lift = 0.06f},
    gold_star{.ramp = {0xb86038, 0xe89040, 0xffc454, 0xffe484, 0xfff6c4, 0xffffff}, .glow = 0.8f},
    blue_star{.ramp = {0x3060b0, 0x4c94dc, 0x80c8f4, 0xb8ecff, 0xe8fcff, 0xffffff}, .glow = 0.8f},
    violet_star{.ramp = {0x5a34a4, 0x8c5ce0, 0xb88cff, 0xdcc0ff, 0xf6ecff, 0xffffff}, .glow = 0.8f},
    unlit{.ramp = ramps::ash};

// A cage of four bars around a light.
void lantern(ClayModel& m, Vec3 hook, float swing, float size, const Clay& light) {
    const Vec3 hang = unit(-up + right * swing), middle = hook + hang * (4.6f * size);
    m.part();
    m.ball(middle, 2.1f * size, light);
    m.part();
    m.limb(hook, hook + hang * (2.0f * size), 0.5f, 0.5f, lamp_brass);
    m.limb(middle - hang * (3.6f * size), middle - hang * (2.0f * size), 0.6f, 2.2f * size, lamp_brass);
    m.egg(middle + hang * (2.5f * size), {2.2f * size, 2.2f * size, 0.8f}, hang, near, lamp_brass);
    for (float side : {-1.0f, 1.0f})
        m.limb(middle - hang * (2.0f * size) + right * (side * 2.1f * size),
               middle + hang * (2.4f * size) + right * (side * 2.1f * size), 0.45f, 0.45f, lamp_brass);
}

}

ClayModel lamplighter(const BossMove& k) {
    Robe r(k, {14, 4.4f, 0.10f, 18}, night_cloth, night_cloth, face, 0);
    ClayModel& m = r.m;
    const Stance& s = r.s;
    hang_cape(m, r.chest + up * 2.0f, s.forward, s.aside,
              {.length = 25,
               .flare = 0.24f,
               .sway = 0.16f + 0.35f * std::max(k.lean, 0.0f) + (k.gait >= 0 ? 0.25f : 0),
               .wave = 0.5f,
               .phase = k.phase},
              night_cloth, &cloak_lining);

    // The ladder is taller than she is.
    const Vec3 lean = unit(r.high - s.forward * 0.30f), foot = r.hip - s.forward * 9.0f - up * 5.0f;
    const float length = 49 * (1 - 0.2f * k.fallen);
    auto rail = [&](float t, float side) { return foot + lean * (length * t) + right * (side * 4.2f); };
    m.part();
    for (float side : {-1.0f, 1.0f}) m.limb(rail(0, side), rail(1, side), 1.0f, 1.0f, wood);
    for (int i = 1; i < 8; ++i) {
        const float t = static_cast<float>(i) / 8;
        m.limb(rail(t, -1), rail(t, 1), 0.75f, 0.75f, wood);
    }
    const float swing = 0.22f * std::sin(k.phase) - 0.5f * k.lean;
    struct Taken {
        float rung, out, size;
        const Clay& star;
    };
    const std::array<Taken, 4> taken{{{0.97f, -2.4f, 1.3f, gold_star},
                                      {0.70f, -2.5f, 1.1f, violet_star},
                                      {0.97f, 2.2f, 1.05f, blue_star},
                                      {0.46f, -2.6f, 0.9f, blue_star}}};
    for (std::size_t i = 0; i < taken.size(); ++i) {  // when she falls, they go out one by one
        const Taken& one = taken[i];
        const Vec3 hook = rail(one.rung, one.out);
        m.part();
        m.limb(rail(one.rung, one.out < 0 ? -1.0f : 1.0f), hook, 0.6f, 0.5f, lamp_brass);
        lantern(m, hook, i % 2 ? -swing : swing, one.size,
                k.fallen > 0.9f - 0.2f * static_cast<float>(i) ? unlit : one.star);
    }

    const Vec3 look = unit(s.forward - up * (0.10f - 0.4f * k.raise + 0.4f * k.fallen)),
               crown = unit(glm::cross(look, s.aside));
    auto h = [&](float x, float z, float y) { return r.head + look * x + crown * z + s.aside * y; };
    m.part();
    m.egg(h(0.8f, 0, 0), {3.5f, 3.6f, 4.4f}, crown, s.aside, face);
    m.part();
    for (int i = 0; i < 7; ++i) {  // long white hair
        const float n = static_cast<float>(i) - 3;
        const Vec3 root = h(-1.4f, 2.6f, n * 1.2f);
        m.limb(root, root - up * 8.0f - s.forward * (2.0f + k.lean), 1.7f, 1.2f, beard, 0.8f);
        m.limb(root - up * 8.0f - s.forward * (2.0f + k.lean),
               root - up * (14.0f + std::abs(n)) - s.forward * (4.0f + 3 * k.lean + std::sin(k.phase + n)),
               1.2f, 0.3f, beard, 0.8f);
    }
    m.part();  // a knitted scarf
    m.egg(r.chest + r.high * 3.6f + s.forward * 0.8f, {5.0f, 4.6f, 2.2f}, r.high, s.aside, cloak_lining);
    m.limb(r.chest + r.high * 3.0f + s.forward * 4.0f + s.aside * 1.5f,
           r.chest - r.high * 6.0f + s.forward * (5.0f + std::sin(k.phase)) + s.aside * 2.0f, 1.8f, 1.3f,
           cloak_lining, 1);
    m.part();  // a flat cap with a brass peak
    m.egg(h(-0.8f, 4.0f, 0), {5.6f, 5.4f, 2.2f}, unit(crown - look * 0.15f), s.aside, night_cloth);
    m.part();
    m.egg(h(3.6f, 2.9f, 0), {3.8f, 2.4f, 0.7f}, unit(crown + look * 0.2f), s.aside, lamp_brass);
    for (float side : {-1.2f, 1.7f})
        m.stamp(h(4.3f, 0.2f, side), {"11", "00"},
                {Color(0x403058), k.fallen > 0.5f ? Color(0x746080) : Color(0xffd878)}, k.fallen <= 0.5f, 4);

    // Her pole: a hook to take a star down, and the bell that puts it out.
    const Vec3 grip = r.hands[1], pole = unit(up * (1 - 0.55f * k.reach) +
                                              s.forward * (0.14f + 0.9f * k.reach - 0.5f * k.raise));
    const Vec3 top = grip + pole * 35.0f;
    m.part();
    m.limb(grip - pole * 14.0f, top, 0.9f, 0.9f, wood);
    m.part();
    const Vec3 out = unit(s.forward + up * 0.2f);
    m.limb(top, top + out * 5.0f + up * 2.0f, 0.9f, 0.8f, lamp_brass, 0.5f);
    lathe(
        m, top + out * 5.0f + up * 2.0f, top + out * 5.0f - up * 6.0f,
        [](float t) { return 0.9f + 3.1f * t * t + 0.6f * t; }, lamp_brass);
    if (k.glow > 0.15f) {  // the star that she is putting out
        m.part();
        m.ball(top + out * 5.0f - up * 8.5f, 1.4f + 2.6f * k.glow, gold_star);
    }
    lantern(m, r.hip + s.forward * 4.5f + s.aside * 3.0f + up * 3.0f, swing, 0.9f, unlit);  // still empty
    if (k.glow > 0.15f) {
        m.part();
        m.ball(r.hands[0] + s.forward * 2.5f + up * 1.5f, 1.0f + 2.2f * k.glow, gloam);
    }
    m.resize(1.15f);
    m.settle();
    return std::move(m);
}

}
