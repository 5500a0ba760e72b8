#include "paint/bodies/clays.hpp"
#include "paint/bodies/great_ones.hpp"
#include "paint/bodies/skeleton.hpp"
#include "paint/toolbox/noise.hpp"

namespace qf::paint {

namespace {

using namespace clays;

struct ColossusLook {
    const Clay &earth, &rock, &fire, &tooth;
    Color eye, eye_light;
    // One of the nine things on its back.
    void (*burden)(ClayModel& m, const BossMove& k, Vec3 root, Vec3 high, int index);
};

void oak(ClayModel& m, const BossMove& k, Vec3 root, Vec3 high, int i) {
    static const Clay leaves{
        .ramp = ramps::oak, .grain = 0.5f, .grain_size = {0.5f, 0.5f, 0.5f}, .lift = 0.08f};
    const float n = static_cast<float>(i), tall = 9 + 7 * random3(i, 2, 3),
                wind = 0.6f * std::sin(k.phase + n);
    m.part();
    m.limb(root, root + high * tall, 1.3f, 0.9f, wood);
    m.part();
    for (int j = 0; j < 6; ++j) {  // boughs, the largest in the middle
        Vec2 around = direction_at(static_cast<float>(j) * tau / 5 + n) * (j < 5 ? 3.4f : 0.0f);
        float size = j < 5 ? 2.6f + random3(i, j, 5) : 3.8f;
        m.ball(root + high * (tall + (j < 5 ? static_cast<float>(j % 2) * 3.0f : 4.5f)) + Vec3(around, 0) +
                   right * wind,
               size, leaves, 0.8f);
    }
}

const Clay snow{.ramp = {0x3a4c8c, 0x6684b8, 0x9cbcd8, 0xcce4ec, 0xf0fcf8, 0xffffff}};

void fir(ClayModel& m, const BossMove& k, Vec3 root, Vec3 high, int i) {
    static const Clay needles{.ramp = ramps::fir, .grain = 0.3f, .top = &snow, .top_from = 0.36f};
    const float n = static_cast<float>(i), tall = 15 + 8 * random3(i, 2, 3),
                wind = 0.4f * std::sin(k.phase + n);
    m.part();
    m.limb(root, root + high * 5.0f, 1.3f, 1.1f, wood);
    for (int tier = 0; tier < 3; ++tier) {
        const float from = 3 + static_cast<float>(tier) * tall * 0.25f;
        m.part();
        m.limb(root + high * from, root + high * (from + tall * 0.42f) + right * wind,
               5.0f - 1.2f * static_cast<float>(tier), 0.3f, needles);
    }
}

void chimney(ClayModel& m, const BossMove& k, Vec3 root, Vec3 high, int i) {
    static const Clay brick{
        .ramp = {0x1e0e2a, 0x40203a, 0x683442, 0x94504c, 0xbe7858, 0xe4b080}, .grain = 0.2f, .plates = 4},
        smoke{.ramp = ramps::dead_wood, .grain = 0.5f, .grain_size = {0.35f, 0.35f, 0.35f}};
    if (i % 2) return;
    const float n = static_cast<float>(i), tall = 14 + 9 * random3(i, 2, 3);
    const Vec3 top = root + high * tall;
    m.part();
    m.limb(root, top, 4.2f, 3.2f, brick);
    m.part();
    m.egg(top, {4.4f, 4.4f, 1.4f}, high, right, brick);
    m.part();
    m.egg(top + high * 1.4f, {2.6f, 2.6f, 0.6f}, high, right, k.fallen > 0.5f ? iron : flame);
    if (k.fallen > 0.5f) return;
    m.part();
    tube(
        m, 7,
        [&](float t) {
            return top + up * (3 + 19 * t) - right * (11 * t * t + 1.5f * std::sin(k.phase + n - 5 * t));
        },
        [](float t) { return 1.2f + 3.4f * t * (1.6f - t); }, smoke, 1.5f);
}

const Clay marble{
    .ramp = {0x241e44, 0x443e6c, 0x706a94, 0xa49cb4, 0xd4ccc8, 0xf8f2e0}, .grain = 0.12f, .lift = 0.06f};

void column(ClayModel& m, const BossMove&, Vec3 root, Vec3 high, int i) {
    const float tall = 9 + 20 * random3(i, 2, 3);
    const Vec3 top = root + high * tall;
    m.part();
    m.limb(root, top, 3.0f, 2.6f, marble);
    m.part();
    m.block(root + high * 1.0f, {4.0f, 4.0f, 1.6f}, high, right, 0.5f, marble);
    if (tall > 17) m.block(top, {4.4f, 4.4f, 1.6f}, high, right, 0.5f, marble);
}

// It walks on its fists, carries what grew or was built on it, and has its mouth in its chest.
ClayModel colossus(const BossMove& k, const ColossusLook& look) {
    const Clay &earth = look.earth, &rock = look.rock, &magma = look.fire, &tooth = look.tooth;
    const Stance s(0.80f);
    const float step = k.gait < 0 ? 0.25f * std::sin(k.phase) : std::sin(k.gait * tau),
                sink = k.crouch * 1.2f + 22 * k.fallen;
    const float lean = 0.28f * k.lean + 0.2f * k.fallen;
    ClayModel m;
    auto body = [&](float x, float z, float y) {
        float high = z - 18;
        return s.at(x * std::cos(lean) + high * std::sin(lean) + 5 * k.lean,
                    18 + high * std::cos(lean) - x * std::sin(lean) - sink + k.breath * 0.9f,
                    y + step * 2.2f);
    };
    const Vec3 high = unit(body(0, 31, 0) - body(0, 30, 0)), front = unit(body(1, 30, 0) - body(0, 30, 0));
    for (float side : {-1.0f, 1.0f}) {  // short legs, far behind
        Footfall fall = k.gait < 0 ? Footfall{} : footfall(k.gait + (side > 0 ? 0 : 0.5f), 8, 5);
        Vec3 foot = s.at(-16 + fall.ahead, fall.high, side * 17), hip = body(-13, 20, side * 14);
        m.part();
        m.block(lerp(hip, foot, 0.35f), {9, 9, 9}, unit(hip - foot + up * 0.5f), s.aside, 3.5f, rock);
        m.part();
        m.block(foot + up * 5.0f + s.forward * 2.0f, {9.5f, 11, 5.5f}, up, turned(s.aside, up, side * 0.2f),
                2.5f, earth);
    }
    m.part();
    m.block(body(-10, 32, 0), {24, 18, 15}, unit(high - front * 0.25f), s.aside, 7, earth);
    m.block(body(6, 40, 0), {27, 17, 16}, unit(high + front * 0.1f), s.aside, 7, earth, 5);
    m.block(body(-4, 54, 5), {17, 13, 8}, unit(high + s.aside * 0.15f), s.aside, 4, earth, 4);

    // The mouth: glowing magma between two rows of standing stones.
    const Vec3 maw = body(20, 36 - 2 * k.jaw, 0);
    const float gape = 4.5f + 6.5f * k.jaw * (1 - k.fallen) + 0.5f * k.breath;
    m.part();
    m.egg(maw, {17, 5, gape}, high, s.aside, k.fallen > 0.5f ? rock : magma);
    for (int i = 0; i < 7; ++i) {
        auto n = static_cast<float>(i) - 3;
        for (float row : {-1.0f, 1.0f}) {
            if (row < 0 && i % 2) continue;
            Vec3 root = maw + s.aside * (n * 4.9f) + high * (row * (gape + 4.5f)) +
                        front * (5.0f - std::abs(n) * 1.0f);
            m.part();
            m.limb(root, root - high * (row * (8.5f + static_cast<float>(i * 5 % 3))) + front * 1.8f, 3.0f,
                   0.3f, tooth, 0.4f);
        }
    }
    m.part();  // brow and eyes
    const Vec3 brow = body(20, 55, 0);
    m.block(brow, {11, 7, 5.5f}, unit(high + front * 0.3f), s.aside, 2.5f, rock);
    for (float side : {-5.0f, 4.5f})
        m.stamp(brow + front * 7.4f + s.aside * side - high * 1.5f, {".1111", "12221", "1111."},
                {Color(0), k.fallen > 0.5f ? Color(0x3c4368) : look.eye,
                 k.fallen > 0.5f ? Color(0x3c4368) : look.eye_light},
                k.fallen <= 0.5f, 6);
    for (Vec3 crack : {Vec3(16, 47, 19), Vec3(2, 33, 25), Vec3(-8, 43, 24)}) {
        m.part();
        Vec3 at = body(crack.x, crack.y, crack.z);
        m.limb(at, at - high * 6.0f + front * 2.0f, 0.9f, 0.5f, k.fallen > 0.5f ? rock : magma);
        m.limb(at - high * 3.0f + front, at - high * 5.0f - front * 4.0f, 0.7f, 0.3f,
               k.fallen > 0.5f ? rock : magma);
    }

    for (float side : {-1.0f, 1.0f}) {  // arms like towers
        Vec3 shoulder = body(4, 47, side * 31);
        float swing = k.gait < 0 ? 0 : -side * step * 7;
        Vec3 fist =
            s.at(15 + 24 * k.reach - 10 * k.raise + swing, 9 + 58 * k.raise + std::max(swing, 0.0f) * 0.5f,
                 side * (35 - 14 * k.raise - 12 * k.reach));
        Vec3 elbow = knee(shoulder, fist, 21, s.aside * (side * 0.6f) - s.forward * 0.6f);
        m.part();
        m.block(shoulder, {12.5f, 12, 11.5f}, unit(high + s.aside * (side * 0.4f)), s.aside, 4, earth);
        m.part();
        m.limb(lerp(shoulder, elbow, 0.35f), elbow, 8.0f, 7.5f, rock, 1);
        m.part();
        m.block(lerp(elbow, fist, 0.48f), {9.5f, 9.5f, 13}, unit(elbow - fist), s.aside, 3, earth);
        m.part();
        m.block(fist, {11.5f, 11.5f, 9.5f}, unit(up * 40.0f + (elbow - fist) * k.raise), s.aside, 3, rock);
        if (k.load > 0.3f && side > 0) {
            m.part();
            m.block(s.at(4, 82 - sink, 0), {19, 17, 15}, unit(up + s.aside * 0.4f), s.forward, 6, rock);
        }
    }
    for (int i = 0; i < 9; ++i)
        look.burden(m, k,
                    body(-20 + static_cast<float>(i * 5 % 9) * 2.6f, 54 + 4 * random3(i, 1, 1),
                         -18 + static_cast<float>(i) * 4.6f),
                    high, i);
    return m;
}

Clay ground(Ramp ramp, const Clay* top, float top_from, float plates) {
    return {.ramp = ramp,
            .grain = 0.22f,
            .grain_size = {0.18f, 0.18f, 0.18f},
            .top = top,
            .top_from = top_from,
            .lift = 0.05f,
            .plates = plates};
}

}

ClayModel terravore_colossus(const BossMove& k) {
    static const Clay earth = ground({0x1c1228, 0x36223a, 0x5a3c46, 0x88644e, 0xba9460, 0xecd08c}, &moss,
                                     0.62f, 13),
                      rock = ground(ramps::slate, &moss, 0.80f, 11),
                      magma{.ramp = {0x6a1838, 0xb8323a, 0xf0703a, 0xffb048, 0xffe890, 0xffffe0},
                            .glow = 0.95f},
                      tooth{.ramp = ramps::bone, .lift = 0.08f};
    return colossus(k, {earth, rock, magma, tooth, Color(0xff9a3c), Color(0xfff0a0), oak});
}

ClayModel frozen_colossus(const BossMove& k) {
    static const Clay ice = ground({0x14204c, 0x24407c, 0x3c6ca4, 0x68a0c4, 0xa8d4dc, 0xecfff8}, &snow, 0.60f,
                                   12),
                      rock = ground(ramps::slate, &snow, 0.72f, 11),
                      heart{.ramp = ramps::frost, .glow = 0.95f},
                      icicle{.ramp = ramps::sky, .gloss = 0.3f, .lift = 0.16f};
    return colossus(k, {ice, rock, heart, icicle, Color(0x64d4ff), Color(0xffffff), fir});
}

ClayModel molten_colossus(const BossMove& k) {
    static const Clay ashes{.ramp = ramps::ash, .grain = 0.3f, .lift = 0.04f},
        basalt = ground({0x0e0a1e, 0x1e1630, 0x362840, 0x544050, 0x806468, 0xb89c90}, &ashes, 0.86f, 9),
        slag = ground({0x1c0c24, 0x3c1830, 0x6c2c38, 0xa04a40, 0xd07c50, 0xf4bc80}, &ashes, 0.90f, 8),
        hearth{.ramp = ramps::flame, .glow = 0.95f}, grate{.ramp = ramps::iron, .gloss = 0.2f};
    return colossus(k, {basalt, slag, hearth, grate, Color(0xffbe50), Color(0xffffe8), chimney});
}

ClayModel ruined_colossus(const BossMove& k) {
    static const Clay dust{.ramp = ramps::dark_fern, .grain = 0.2f},
        wall = ground({0x1a1638, 0x342e5c, 0x585282, 0x8a84a4, 0xc0b8bc, 0xf0e8d8}, &dust, 0.84f, 7),
        footing = ground({0x14102c, 0x28224c, 0x463e70, 0x6c6490, 0x9c94ac, 0xd4ccd0}, &dust, 0.84f, 9),
        dusk{.ramp = ramps::gloam, .glow = 0.95f};
    return colossus(k, {wall, footing, dusk, marble, Color(0xb07cff), Color(0xffffff), column});
}

}
