#include "paint/bodies/clays.hpp"
#include "paint/bodies/great_ones.hpp"
#include "paint/bodies/skeleton.hpp"
#include "paint/toolbox/noise.hpp"

// Odrun Cliffmother: an overhanging cliff with a face below its edge, and trees and a young one on its
// ledges.
namespace qf::paint {

namespace {

using namespace clays;

const Clay sunlit{.ramp = {0x3a2c50, 0x645070, 0x94808e, 0xc4aeac, 0xecdcc8, 0xfff8e8},
                  .grain = 0.14f,
                  .grain_size = {0.3f, 0.3f, 0.3f}},
    cliff{.ramp = {0x140e28, 0x282040, 0x443858, 0x6a5a74, 0x988692, 0xcab8b4},
          .grain = 0.20f,
          .grain_size = {0.7f, 0.7f, 0.12f},  // broken in columns
          .top = &sunlit,
          .top_from = 0.60f,
          .plates = 11},
    fist_rock{.ramp = {0x181230, 0x30264a, 0x504264, 0x7a6a80, 0xa8989c, 0xd8c8be},
              .grain = 0.18f,
              .grain_size = {0.3f, 0.3f, 0.3f},
              .top = &sunlit,
              .top_from = 0.78f,
              .plates = 8},
    cave{.ramp = {0x08061a, 0x0c0820, 0x120c2a, 0x1a1234, 0x241a40, 0x32244c}},
    red_leaves{.ramp = {0x3c1034, 0x741c38, 0xb4343a, 0xe8603e, 0xff9c54, 0xffd890},
               .grain = 0.5f,
               .grain_size = {0.5f, 0.5f, 0.5f}},
    trunk{.ramp = ramps::bark, .grain = 0.2f},
    noonlight{.ramp = {0xa83848, 0xe4584a, 0xff9450, 0xffd078, 0xfff4c0, 0xffffff}, .glow = 0.95f};

// Flat cushions of red leaves, each farther out than the one above it.
void maple(ClayModel& m, Vec3 root, Vec3 high, float tall, float wind) {
    const Vec3 bend = root + high * (0.5f * tall) + right * (0.16f * tall),
               top = root + high * tall + right * wind;
    m.part();
    m.limb(root, bend, 0.11f * tall, 0.08f * tall, trunk, 0.5f);
    m.limb(bend, top, 0.08f * tall, 0.04f * tall, trunk, 0.5f);
    for (int tier = 0; tier < 3; ++tier) {
        const float n = static_cast<float>(tier), across = (0.50f - 0.12f * n) * tall;
        m.part();
        const Vec3 middle = lerp(bend, top, 0.15f + 0.45f * n) + right * ((tier % 2 ? 0.22f : -0.20f) * tall);
        for (float side : {-0.55f, 0.1f, 0.6f})
            m.egg(middle + right * (side * across) + up * (0.04f * tall * std::cos(4 * side)),
                  {0.62f * across, 0.55f * across, 0.10f * tall}, up, right, red_leaves, 1.2f);
    }
}

// A slab without some of its corners; `seed` chooses which.
void ledge(ClayModel& m, Vec3 middle, Vec3 half, Vec3 high, Vec3 aside, int seed) {
    const Vec3 ahead = unit(glm::cross(aside, high)) * -1.0f;
    m.part();
    m.block(middle, half * Vec3(0.9f, 0.86f, 1), high, aside, 2.5f, cliff);
    for (int i = 0; i < 8; ++i) {
        const Vec2 around = direction_at((static_cast<float>(i) + 0.7f * random3(seed, i, 1)) * tau / 8);
        const float size = 0.30f + 0.16f * random3(seed, i, 2), drop = 0.45f * random3(seed, i, 3);
        m.block(middle + aside * (around.x * half.x * 0.82f) + ahead * (around.y * half.y * 0.80f) -
                    high * (drop * half.z),
                {half.x * size, half.y * size, half.z * (0.95f - 0.2f * drop)}, high,
                turned(aside, high, 1.2f * random3(seed, i, 4) - 0.6f), 1.6f, cliff, 0.5f);
    }
}

void eyes(ClayModel& m, Vec3 middle, Vec3 aside, float apart, bool shut, std::vector<std::string> rows) {
    for (float side : {-apart, apart})
        m.stamp(middle + aside * side, rows,
                {Color(0x3a1838), shut ? Color(0x443858) : Color(0xffb04c),
                 shut ? Color(0x443858) : Color(0xfff8d0)},
                !shut, 8);
}

// Her young one, which holds on and looks where she looks.
void child(ClayModel& m, Vec3 foot, Vec3 high, Vec3 aside, Vec3 front, const BossMove& k) {
    const float peeks = 1 + 0.12f * std::sin(k.phase + 1);
    m.part();
    m.block(foot + high * (4.5f * peeks), {5.5f, 4.8f, 5.5f}, high, aside, 1.8f, fist_rock);
    m.block(foot + high * (10.0f * peeks) + front * 1.4f, {6.4f, 5.6f, 2.6f}, high, aside, 1.4f, fist_rock,
            0.5f);
    maple(m, foot + high * (12.0f * peeks), high, 9, 0.5f * std::sin(k.phase));
    eyes(m, foot + high * (6.2f * peeks) + front * 5.0f, aside, 2.0f, k.fallen > 0.5f, {"12", "11"});
}

}

ClayModel cliffmother(const BossMove& k) {
    const Stance s(0.80f);
    const bool dead = k.fallen > 0.5f;
    const float step = k.gait < 0 ? 0.2f * std::sin(k.phase) : std::sin(k.gait * tau),
                sink = k.crouch * 1.1f + 20 * k.fallen, lean = 0.22f * k.lean + 0.22f * k.fallen;
    ClayModel m;
    auto body = [&](float x, float z, float y) {
        const float above = z - 14;
        return s.at(x * std::cos(lean) + above * std::sin(lean) + 5 * k.lean,
                    14 + above * std::cos(lean) - x * std::sin(lean) - sink + k.breath * 0.8f,
                    y + step * 2.0f);
    };
    const Vec3 high = unit(body(0, 31, 0) - body(0, 30, 0)), front = unit(body(1, 30, 0) - body(0, 30, 0));

    for (float side : {-1.0f, 1.0f}) {
        const Footfall fall = k.gait < 0 ? Footfall{} : footfall(k.gait + (side > 0 ? 0 : 0.5f), 8, 5);
        const Vec3 foot = s.at(-6 + fall.ahead, fall.high, side * 17), hip = body(-6, 20, side * 14);
        m.part();
        m.block(lerp(hip, foot, 0.4f), {9, 10, 10}, unit(hip - foot + up * 0.5f), s.aside, 2, cliff);
        m.part();
        m.block(foot + up * 4.0f + s.forward * 3.0f, {11, 12, 4.5f}, up, turned(s.aside, up, side * 0.2f),
                1.5f, fist_rock);
    }

    // Four ledges. The third is the widest, so that she looks top-heavy.
    ledge(m, body(-10, 26, 0), {22, 14, 12}, high, s.aside, 6);
    ledge(m, body(-9, 46, 0), {22, 13, 12}, high, s.aside, 2);
    ledge(m, body(-3, 67, -2), {32, 21, 8}, unit(high + front * 0.08f), turned(s.aside, up, 0.1f), 3);
    ledge(m, body(-11, 80, -6), {21, 14, 6.5f}, unit(high - front * 0.06f), turned(s.aside, up, -0.15f), 4);
    m.part();  // stones that hang from the edge
    for (int i = 0; i < 9; ++i) {
        const float n = static_cast<float>(i), out = -27 + 6.4f * n;
        const Vec3 root = body(15.0f - 0.010f * out * out, 60, out);
        m.limb(root, root - high * (4.0f + static_cast<float>(i * 5 % 6)), 2.2f, 0.4f, fist_rock, 0.4f);
    }
    const float gape = 2.5f * k.jaw * (1 - k.fallen);
    for (float side : {-1.0f, 1.0f}) {  // caves for her eyes
        m.part();
        m.egg(body(5.5f, 43 + gape, side * 8.2f), {6.6f, 4.0f, 8.2f}, high, s.aside, cave);
    }
    eyes(m, body(9.5f, 43 + gape, 0), s.aside, 7.5f, dead, {".111.", "12221", "12221", ".111."});
    m.part();
    m.egg(body(7.5f, 29 - gape, 0), {11.5f, 5.5f, 3.4f + 1.8f * gape}, high, s.aside, cave);
    if (!dead) {
        m.part();
        m.egg(body(9.5f, 28.5f - gape, 0), {8.5f, 4.5f, 1.3f + 1.7f * gape}, high, s.aside, noonlight);
    }

    maple(m, body(-12, 84, -14), high, 25 - 5 * k.fallen, 0.8f * std::sin(k.phase));
    maple(m, body(-16, 84, 6), high, 17 - 3 * k.fallen, 0.6f * std::sin(k.phase + 2));
    maple(m, body(6, 73, 22), high, 13, 0.5f * std::sin(k.phase + 4));
    child(m, body(6, 72.5f, -19), high, s.aside, front, k);

    std::array<Vec3, 2> fists;
    for (float side : {-1.0f, 1.0f}) {  // boulders for fists
        const Vec3 shoulder = body(-2, 56, side * 30);
        const float swing = k.gait < 0 ? 0 : -side * step * 7;
        const Vec3 fist =
            s.at(16 + 24 * k.reach - 10 * k.raise + swing, 10 + 70 * k.raise + std::max(swing, 0.0f) * 0.5f,
                 side * (38 - 12 * k.raise - 13 * k.reach - 10 * k.load));
        const Vec3 elbow = knee(shoulder, fist, 25, s.aside * (side * 0.7f) - s.forward * 0.5f);
        m.part();
        m.block(shoulder, {10, 10, 10}, unit(high + s.aside * (side * 0.5f)), s.aside, 2.5f, cliff);
        for (float at : {0.35f, 0.85f}) {
            m.part();
            m.block(lerp(shoulder, elbow, at), {6.5f, 6.5f, 6.0f}, unit(elbow - shoulder), s.aside, 2,
                    fist_rock);
        }
        m.part();
        m.block(lerp(elbow, fist, 0.5f), {8.5f, 8.5f, 8.5f}, unit(elbow - fist), s.aside, 2, cliff);
        const Vec3 stands = unit(up * 40.0f + (elbow - fist) * k.raise),
                   across = turned(s.aside, up, side * 0.3f),
                   ahead = unit(glm::cross(across, stands)) * -1.0f;
        m.part();
        m.block(fist, {11, 10, 8.5f}, stands, across, 3, fist_rock);
        for (float finger : {-1.0f, 0.0f, 1.0f}) {
            m.part();
            m.block(fist + ahead * 9.0f + across * (7.4f * finger) - stands * (2.5f - std::abs(finger)),
                    {3.6f, 4.5f, 6.0f}, unit(stands + ahead * 0.25f), across, 1.4f, fist_rock);
        }
        fists[side > 0] = fist;
    }
    const Vec3 held = lerp(fists[0], fists[1], 0.5f) + up * (14 * k.raise);
    m.mark("hand", held);
    if (k.load > 0.3f) {
        m.part();
        m.block(held, {17, 15, 13}, unit(up + s.aside * 0.4f), s.forward, 4, cliff);
    }
    if (k.glow > 0.15f && !dead)
        for (Vec3 crack : {Vec3(8, 30, 14), Vec3(8, 26, -12), Vec3(6, 34, -3)}) {
            m.part();
            const Vec3 at = body(crack.x, crack.y, crack.z);
            m.limb(at, at - high * 7.0f + front, 0.6f + k.glow, 0.4f, noonlight);
        }
    m.resize(1.25f);
    m.settle();
    return m;
}

}
