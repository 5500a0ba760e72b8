#include "paint/bodies/clays.hpp"
#include "paint/bodies/great_ones.hpp"
#include "paint/bodies/skeleton.hpp"
#include "paint/toolbox/noise.hpp"

namespace qf::paint {

namespace {

using namespace clays;

struct ColossusLook {
    const Clay &earth, &rock, &fire, &tooth;
    Color eye, eye_light, closed_eye;
    bool fortress = false;  // a wall and its towers instead of a wood
};

// The wood on its back.
template <class InBody>
void grow_wood(ClayModel& m, const BossMove& k, const InBody& body, Vec3 high) {
    static const Clay leaves{
        .ramp = ramps::oak, .grain = 0.5f, .grain_size = {0.5f, 0.5f, 0.5f}, .lift = 0.08f};
    for (int i = 0; i < 9; ++i) {
        auto n = static_cast<float>(i);
        Vec3 root =
            body(-20 + static_cast<float>(i * 5 % 9) * 2.6f, 54 + 4 * speck3(i, 1, 1), -18 + n * 4.6f);
        float tall = 9 + 7 * speck3(i, 2, 3), wind = 0.6f * std::sin(k.phase + n);
        m.part();
        m.limb(root, root + high * tall, 1.3f, 0.9f, wood);
        m.part();
        for (int j = 0; j < 6; ++j) {  // boughs, the largest in the middle
            Vec2 around = direction_at(static_cast<float>(j) * tau / 5 + n) * (j < 5 ? 3.4f : 0.0f);
            float size = j < 5 ? 2.6f + speck3(i, j, 5) : 3.8f;
            m.ball(root + high * (tall + (j < 5 ? static_cast<float>(j % 2) * 3.0f : 4.5f)) +
                       Vec3(around, 0) + right * wind,
                   size, leaves, 0.8f);
        }
    }
}

// Two towers with a wall between them, and the flag that nobody has taken yet.
template <class InBody>
void build_walls(ClayModel& m, const BossMove& k, const InBody& body, Vec3 high, const ColossusLook& look) {
    static const Clay tiles{.ramp = ramps::crimson, .grain = 0.2f, .grain_size = {0.5f, 0.5f, 0.5f}},
        banner{.ramp = ramps::crimson, .lift = 0.12f};
    const Vec3 along = unit(body(0, 50, 1) - body(0, 50, 0));
    for (int i = 0; i < 7; ++i) {
        m.part();
        m.block(body(10, 64, -18 + 6.0f * static_cast<float>(i)), {2.0f, 3.2f, 3.6f}, high, along, 0.5f,
                look.rock);
    }
    for (float side : {-1.0f, 1.0f}) {
        const Vec3 foot = body(-7, 54, side * 21), top = foot + high * (side > 0 ? 20.0f : 27.0f);
        m.part();
        m.limb(foot, top, 7.5f, 6.8f, look.rock);
        m.part();
        m.limb(top, top + high * 1.0f, 7.6f, 7.6f, look.rock);
        m.part();
        m.limb(top + high * 5.0f, top + high * 21.0f, 8.6f, 0.4f, tiles);
        m.stamp(lerp(foot, top, 0.6f) + near * 7.4f, {"11", "12", "11"}, {Color(0), look.eye, look.eye_light},
                k.fallen <= 0.5f, 6);
    }
    const Vec3 mast = body(-9, 60, 0), flag = mast + high * 30.0f;
    m.part();
    m.limb(mast, flag, 0.9f, 0.7f, wood);
    m.part();
    for (int i = 0; i < 5; ++i) {
        auto at = [&](int j, float low) {
            const auto n = static_cast<float>(j);
            return flag - high * low - right * (4.0f * n) + up * (1.2f * std::sin(k.phase + n));
        };
        m.plate(at(i, 0), at(i + 1, 0), at(i, 11), 0.4f, banner);
        m.plate(at(i + 1, 0), at(i + 1, 11), at(i, 11), 0.4f, banner);
    }
}

// It walks on its fists, carries its home on its back, and has a mouth where others have a chest.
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

    // The mouth: a wound of magma between two rows of standing stones.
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
                {Color(0), k.fallen > 0.5f ? look.closed_eye : look.eye,
                 k.fallen > 0.5f ? look.closed_eye : look.eye_light},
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
    if (look.fortress)
        build_walls(m, k, body, high, look);
    else
        grow_wood(m, k, body, high);
    return m;
}

}

ClayModel terravore_colossus(const BossMove& k) {
    static const Clay earth{.ramp = {0x1c1228, 0x36223a, 0x5a3c46, 0x88644e, 0xba9460, 0xecd08c},
                            .grain = 0.24f,
                            .grain_size = {0.16f, 0.16f, 0.16f},
                            .top = &moss,
                            .top_from = 0.62f,
                            .lift = 0.05f,
                            .plates = 13},
        rock{.ramp = ramps::slate,
             .grain = 0.2f,
             .grain_size = {0.2f, 0.2f, 0.2f},
             .top = &moss,
             .top_from = 0.80f,
             .lift = 0.06f,
             .plates = 11},
        magma{.ramp = {0x6a1838, 0xb8323a, 0xf0703a, 0xffb048, 0xffe890, 0xffffe0}, .glow = 0.95f},
        tooth{.ramp = ramps::bone, .lift = 0.08f};
    return colossus(k, {earth, rock, magma, tooth, Color(0xff9a3c), Color(0xfff0a0), Color(0x3c4368)});
}

ClayModel castellan_rook(const BossMove& k) {
    static const Clay masonry{.ramp = {0x1a1a34, 0x30344e, 0x505a70, 0x7c8690, 0xaeb4ac, 0xe6e4cc},
                              .grain = 0.16f,
                              .grain_size = {0.2f, 0.2f, 0.2f},
                              .lift = 0.04f,
                              .plates = 9},
        ashlar{.ramp = ramps::slate,
               .grain = 0.14f,
               .grain_size = {0.2f, 0.2f, 0.2f},
               .lift = 0.10f,
               .plates = 6},
        hearth{.ramp = {0x541438, 0x9a2444, 0xd84a4c, 0xf88a5c, 0xffd090, 0xfff8d8}, .glow = 0.95f};
    return colossus(k,
                    {masonry, ashlar, hearth, iron, Color(0xff7a6a), Color(0xfff0c0), Color(0x3c4368), true});
}

}
