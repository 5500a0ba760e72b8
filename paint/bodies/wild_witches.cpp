#include "paint/bodies/clays.hpp"
#include "paint/bodies/cloth.hpp"
#include "paint/bodies/great_ones.hpp"
#include "paint/bodies/robe.hpp"
#include "paint/toolbox/noise.hpp"

// The witches of the wilds, who live beside the packs: the Brambles in their hedges, the Laces behind their
// veils.
namespace qf::paint {

namespace {

using namespace clays;

const Clay cane{.ramp = {0x1c1228, 0x38203a, 0x5e3444, 0x8c5250, 0xba7c60, 0xe6b484}},
    leaf{.ramp = ramps::fern, .grain = 0.3f, .lift = 0.04f},
    berry{.ramp = {0x1c0a30, 0x40144c, 0x742268, 0xb03c7c, 0xe87898, 0xffd0d0}, .gloss = 0.3f},
    rose_cloth{.ramp = ramps::rose, .lift = 0.10f},
    shawl{.ramp = {0x201430, 0x44233c, 0x74384a, 0xa85c50, 0xd89064, 0xfcd094},
          .grain = 0.16f,
          .grain_size = {0.6f, 0.6f, 0.2f}},
    kerchief{.ramp = ramps::crimson, .lift = 0.06f},
    weathered{.ramp = {0x3a2038, 0x6c3c48, 0xa8685a, 0xd89c78, 0xf8d0a4, 0xfff0d0}, .lift = 0.12f},
    lace{.ramp = {0x2c2850, 0x544e82, 0x8c86b0, 0xc4bed2, 0xf0eae8, 0xffffff},
         .grain = 0.24f,
         .grain_size = {0.9f, 0.9f, 0.9f},
         .lift = 0.05f},
    gown{.ramp = {0x1c1440, 0x382a68, 0x5c4890, 0x8c74b4, 0xc0acd6, 0xf2e6f6}, .lift = 0.04f},
    hollow{.ramp = {0x08061c, 0x0e0a28, 0x161036, 0x201846, 0x2c2258, 0x3e3270}},
    thread{.ramp = ramps::gloam, .glow = 0.9f};

// One cane that bends over her and back to the ground, with its leaves and berries.
void bramble(ClayModel& m, Vec3 root, Vec3 over, Vec3 tip, int number, float phase) {
    const std::array<Vec3, 4> bow{root, lerp(root, over, 0.75f) + up * 3.0f, over,
                                  tip + right * (0.6f * std::sin(phase + static_cast<float>(number)))};
    m.part();
    tube(
        m, 9, [&](float t) { return along(bow, t); }, [](float t) { return qf::lerp(1.5f, 0.7f, t); }, cane,
        0.5f);
    for (int i = 1; i < 9; ++i) {
        const float t = static_cast<float>(i) / 9, turn = 2.4f * static_cast<float>(i + number);
        const Vec3 at = along(bow, t), out = unit(Vec3(std::cos(turn), 0.7f, std::sin(turn)));
        m.part();
        if (i % 3 == 1)
            m.ball(at + out * 1.8f, i % 2 ? 1.7f : 1.4f, random3(number, i, 7) > 0.45f ? berry : rose_cloth);
        else if (i % 3 == 2)
            m.egg(at + out * 2.0f, {2.4f, 1.3f, 0.7f}, out, right, leaf);
        else
            m.limb(at, at + out * 3.2f, 0.8f, 0.15f, ivory);
    }
}

}

ClayModel bramble_witch(const BossMove& k) {
    Robe r(k, {10, 6.6f, 0.42f, 11}, shawl, shawl, weathered, 0);
    ClayModel& m = r.m;
    const Stance& s = r.s;
    const Vec3 back = r.chest - s.forward * 6.0f;
    for (int i = 0; i < 9; ++i) {  // the hedge on her back
        const float n = static_cast<float>(i), side = n / 4 - 1, far = i % 2 ? 0.75f : 1.0f,
                    opens = 1 + 0.35f * k.raise + 0.2f * k.glow;
        const Vec3 root = back + s.aside * (side * 4) - up * 3.0f,
                   over = back + s.at(-4 * far, (13 - 5 * std::abs(side)) * far * opens, side * 11 * opens),
                   tip = back + s.at(-10 * far - 2 * std::abs(side), -9 + 3 * far, side * 17 * opens);
        bramble(m, root, over, tip, i, k.phase);
    }
    const Vec3 look = unit(s.forward + up * (0.05f + 0.4f * k.raise - 0.4f * k.fallen)),
               crown = unit(glm::cross(look, s.aside));
    auto h = [&](float x, float z, float y) {
        return r.head + up * 1.0f + look * (x + 1) + crown * z + s.aside * y;
    };
    m.part();
    m.egg(h(0, 0, 0), {4.2f, 4.3f, 4.4f}, crown, s.aside, weathered);
    m.ball(h(4.4f, -0.6f, 0), 1.5f, weathered, 0.6f);
    m.part();  // a kerchief, tied under the chin
    m.egg(h(-1.2f, 1.6f, 0), {5.2f, 5.0f, 4.6f}, unit(crown - look * 0.35f), s.aside, kerchief);
    for (float side : {-1.0f, 1.0f})
        m.limb(h(0.8f, 0.5f, side * 4.4f), h(1.6f, -5.0f, side * 0.8f), 1.4f, 1.1f, kerchief, 0.8f);
    m.limb(h(1.8f, -5.2f, 0.8f), h(3.2f, -8.6f, 2.2f), 1.2f, 0.5f, kerchief, 0.4f);
    for (float side : {-1.5f, 1.7f})
        m.stamp(h(4.0f, 1.0f, side), {"11", "01"},
                {Color(0x3a2038), k.fallen > 0.5f ? Color(0xa8685a) : Color(0xffe88a)}, k.fallen <= 0.5f, 3);

    const Vec3 grip = r.hands[1], staff = unit(up * (1 - 0.4f * k.reach) +
                                               s.forward * (0.12f + 0.6f * k.reach - 0.35f * k.raise));
    m.part();  // her stick is in flower
    m.limb(grip - staff * 13.0f, grip + staff * 13.0f, 1.1f, 1.0f, cane);
    for (int i = 0; i < 5; ++i) {
        const Vec2 way = direction_at(static_cast<float>(i) * tau / 5) * (2.0f + 0.8f * k.glow);
        m.part();
        m.ball(grip + staff * 15.0f + right * way.x + up * way.y, 1.9f, rose_cloth, 0.6f);
    }
    m.part();
    m.ball(grip + staff * 15.0f + near * 2.0f, 1.3f + 1.5f * k.glow, flame);
    m.part();  // a basket of berries
    const Vec3 basket = r.hands[0] - up * 5.0f;
    m.egg(basket, {4.2f, 3.6f, 2.6f}, up, right, wood);
    for (int i = 0; i < 5; ++i)
        m.ball(basket + Vec3(static_cast<float>(i) * 1.5f - 3.0f, i % 2 ? 1.0f : -0.6f, 2.4f), 1.4f, berry);
    r.magic(k.glow, flame);
    m.resize(1.2f);
    m.settle();
    return std::move(m);
}

ClayModel lace_witch(const BossMove& k) {
    Robe r(k, {16, 3.9f, 0.03f, 20}, gown, lace, hollow, 2.0f * (1 - k.fallen) + 0.8f * std::sin(k.phase));
    ClayModel& m = r.m;
    const Stance& s = r.s;
    m.part();
    for (int i = 0; i < 14; ++i) {  // three flounces of lace
        const Vec2 way = direction_at(static_cast<float>(i) * tau / 14);
        for (float row : {2.0f, 8.0f, 14.0f}) {
            const Vec3 at = r.hip - up * (row * (1 - 0.7f * k.fallen)) +
                            s.forward * (way.x * (3.4f + 0.20f * row)) +
                            s.aside * (way.y * (3.6f + 0.20f * row));
            m.egg(at, {1.5f, 1.5f, 1.1f}, up, right, lace, 0.5f);
        }
    }
    const Vec3 look = unit(s.forward - up * (0.10f - 0.3f * k.raise + 0.4f * k.fallen)),
               crown = unit(glm::cross(look, s.aside));
    auto h = [&](float x, float z, float y) { return r.head + look * x + crown * z + s.aside * y; };
    m.part();
    m.egg(h(0.4f, 0, 0), {3.0f, 3.0f, 4.2f}, crown, s.aside, hollow);
    for (int i = 0; i < 7; ++i) {  // a high comb
        const float around = 0.36f * (static_cast<float>(i) - 3);
        m.part();
        m.limb(h(-1.6f, 3.0f, 2.4f * std::sin(around)),
               h(-2.8f, 3.0f + 11.5f * std::cos(around), 9.0f * std::sin(around)), 0.8f, 1.3f, ivory);
    }
    hang_cape(m, h(-1.2f, 5.0f, 0), s.forward, s.aside,
              {.length = 34 * (1 - 0.35f * k.fallen),
               .flare = 0.20f,
               .sway = 0.10f + 0.35f * std::max(k.lean, 0.0f) + (k.gait >= 0 ? 0.22f : 0),
               .wave = 0.5f,
               .phase = k.phase},
              lace, &gown);
    for (float side : {-1.1f, 1.3f})
        m.stamp(h(3.3f, 0.4f, side), {"1", "2"},
                {Color(0), Color(0xb07cff), k.fallen > 0.5f ? Color(0x2c2258) : Color(0xf4e0ff)},
                k.fallen <= 0.5f, 4);
    for (const Vec3& hand : r.hands)  // bobbins of the lace that she makes
        for (int i = 0; i < 4; ++i) {
            const float n = static_cast<float>(i), drop = 8 + 3 * static_cast<float>(i % 2) - 3 * k.raise;
            const Vec3 from = hand + s.aside * (1.4f * n - 2.1f) + s.forward * 1.5f,
                       to = from - up * drop + right * (1.2f * std::sin(k.phase + n)) +
                            s.forward * (7 * k.reach);
            m.part();
            m.limb(from, to, 0.35f, 0.35f, thread);
            m.part();
            m.limb(to, to - up * 2.4f, 1.0f, 0.8f, i % 2 ? ivory : wood);
        }
    r.magic(k.glow, thread);
    m.resize(1.1f);
    m.settle();
    return std::move(m);
}

}
