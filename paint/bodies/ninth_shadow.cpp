#include "paint/bodies/clays.hpp"
#include "paint/bodies/dragon.hpp"
#include "paint/bodies/robe.hpp"

// Ambrose, the Ninth Shadow: a dragon in a coat, with eight shadows behind it.
namespace qf::paint {

namespace {

using namespace clays;

const Clay greatcoat{.ramp = {0x0e0824, 0x1e143c, 0x342454, 0x523c74, 0x7c6096, 0xb498bc},
                     .grain = 0.10f,
                     .grain_size = {0.6f, 0.6f, 0.16f}},
    lining{.ramp = {0x2c0c2e, 0x5e1a3c, 0x9c3048, 0xd45850, 0xf49468, 0xffd0a0}},
    bare_scales{.ramp = {0x120c2c, 0x261c50, 0x443478, 0x6c56a4, 0xa08acc, 0xe0d0f4},
                .grain = 0.12f,
                .grain_size = {0.3f, 0.3f, 0.3f},
                .plates = 4.2f},
    darkness{.ramp = {0x06041a, 0x0a0724, 0x110c34, 0x1b1448, 0x2a2064, 0x42348a}, .lift = 0.06f};

const DragonLook look{&bare_scales, &lining,         &greatcoat,      &greatcoat, &ivory,      &gloam,
                      &gloam,       Color(0xffd060), Color(0xffffff), Crest::fin, Horns::swept};

// A shadow is only an outline.
void shadow(ClayModel& m, const DragonMove& k, int number) {
    constexpr float count = 8;
    const float n = static_cast<float>(number), side = (n + 0.5f) / count * 2 - 1,
                spread = 1.0f + 0.12f * k.wings - 0.55f * k.fold,
                angle =
                    side * spread - 0.30f * k.fold - 0.25f * k.thrust + 0.05f * std::sin(k.phase + 1.7f * n),
                length = (74 - 10 * std::abs(side) + (number % 2) * 8 + 5 * std::max(k.wings, 0.0f) -
                          0.8f * k.crouch) *
                         (1 - 0.25f * k.fallen);
    const float stands = 1 - 0.93f * k.fallen;
    const Vec3 root(side * 9 - 4, -7, 6 + 0.5f * k.rise),
        way(std::sin(angle), -0.12f, std::cos(angle) * stands + 0.02f);
    auto at = [&](float t) {
        const float bow = std::sin(pi * t) * side * 13 + std::sin(2 * pi * t + k.phase + n) * 2.5f;
        return root + way * (length * t) + right * bow + near * (-4.0f * t);
    };
    m.part();
    tube(m, 9, at, [](float t) { return qf::lerp(6.5f, 2.6f, t); }, darkness, 1.5f);
    const Vec3 skull = at(1), ahead = unit(right * 0.95f - up * (0.25f - 0.5f * k.cry) + near * 0.2f);
    m.limb(skull - ahead * 1.5f, skull + ahead * 9.0f, 4.0f, 1.5f, darkness, 1);
    m.limb(skull - up * 1.5f, skull + turned(ahead, near, 0.25f + 0.4f * k.jaw) * 7.0f - up * 1.5f, 2.2f,
           0.8f, darkness, 0.5f);
    for (float lift : {0.3f, 0.75f})
        m.limb(skull, skull - ahead * 9.0f + up * (9.0f * lift), 1.6f, 0.2f, darkness, 0.5f);
    if (k.fallen <= 0.5f)
        m.stamp(skull + ahead * 2.5f + up * 1.0f + near * 3.0f, {"12"},
                {Color(0), Color(0x9a6cff), Color(0xe8d4ff)}, true, 7);
}

}

ClayModel ninth_shadow(const DragonMove& k) {
    constexpr float size = 1.65f;
    const BossMove worn{.phase = k.phase,
                        .breath = k.breath,
                        .gait = k.gait,
                        .raise = 0.9f * std::max(k.wings, 0.0f) + 0.5f * k.cry,
                        .reach = k.thrust - 0.4f * k.rear,
                        .lean = 0.6f * k.thrust - 0.45f * k.rear + 0.6f * k.fold,
                        .crouch = 0.45f * k.crouch,
                        .fallen = k.fallen};
    Robe r(worn, {15, 5.0f, 0.18f, 18}, greatcoat, greatcoat, bare_scales, 0.5f * k.rise);
    ClayModel& m = r.m;
    const Stance& s = r.s;
    m.part();  // buttoned up to the top, because there is no body in it
    for (int i = 0; i < 6; ++i)
        m.ball(lerp(r.chest, r.hip, 0.24f * static_cast<float>(i)) + s.forward * 5.0f + s.aside * 1.2f, 0.95f,
               gold);
    m.part();
    for (float side : {-1.0f, 1.0f})
        m.limb(r.chest + s.forward * 4.4f + s.aside * (side * 1.4f) + r.high * 2.0f,
               r.hip + s.forward * 5.8f + s.aside * (side * 3.4f) - up * 13.0f, 0.9f, 1.5f, lining, 0.6f);
    for (float inside : {0.0f, 1.0f}) {  // a turned-up collar
        m.part();
        for (int i = 0; i < 11; ++i) {
            const float around = -2.5f + 0.5f * static_cast<float>(i);
            const Vec3 out = s.forward * -std::cos(around) + s.aside * std::sin(around),
                       foot = r.chest + out * (4.6f - inside) + r.high * 2.0f;
            m.limb(foot, foot + out * 2.6f + r.high * (11.5f - 1.5f * inside - 2.8f * std::abs(around)), 2.0f,
                   0.7f, inside > 0 ? lining : greatcoat, 1);
        }
    }
    m.part();  // and a cape over its shoulders
    for (int i = 0; i < 13; ++i) {
        const float around = -2.4f + 0.4f * static_cast<float>(i);
        const Vec3 out = s.forward * -std::cos(around) + s.aside * std::sin(around),
                   foot = r.chest + out * 3.8f + r.high * 2.5f;
        m.limb(foot, foot + out * 5.2f - up * (8.0f + static_cast<float>(i % 2)), 2.4f, 1.6f, greatcoat,
               1.2f);
    }
    for (const Vec3& hand : r.hands) {
        m.part();
        for (float claw : {-1.0f, 0.0f, 1.0f})
            m.limb(hand + s.forward * 1.5f + s.aside * claw,
                   hand + s.forward * 5.5f + s.aside * (2 * claw) - up * 1.5f, 0.9f, 0.2f, ivory);
    }
    m.resize(size);

    const Vec3 root = (r.chest + r.high * 3.0f) * size;
    const float nod = std::sin(k.phase - 0.8f);
    const Vec3 skull = root + s.at(15 - 11 * k.rear + 25 * k.thrust + 4 * k.fallen,
                                   27 + 7 * k.rear - 21 * k.thrust + 1.5f * nod - 22 * k.fallen, 0);
    const Vec3 first = root + r.high * 13.0f - s.forward * 3.0f,
               second = lerp(root, skull, 0.6f) + up * 8.0f + s.forward * (6.0f * k.thrust);
    auto neck = [&](float t) { return lerp(lerp(root, first, t), lerp(second, skull, t), t); };
    m.part();
    tube(m, 9, neck, [](float t) { return qf::lerp(6.6f, 4.9f, t); }, bare_scales, 2);
    dragon_head(
        m, k, look, skull + up * 2.0f,
        unit(Vec3(0.90f, 0.42f, -0.14f - 0.06f * nod + 0.35f * k.rear - 0.28f * k.thrust + 0.9f * k.cry)));
    for (int i = 0; i < 8; ++i) shadow(m, k, i);
    m.settle();
    return std::move(m);
}

}
