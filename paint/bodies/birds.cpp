#include "paint/bodies/birds.hpp"

#include "paint/bodies/clays.hpp"
#include "paint/bodies/skeleton.hpp"

// Mounts with feathers. Their origin is the saddle.
namespace qf::paint {

namespace {

using namespace clays;

const Clay plume{.ramp = {0x120e2c, 0x201a48, 0x362e6c, 0x565094, 0x8a86ba, 0xcac8e2},
                 .grain = 0.22f,
                 .grain_size = {0.5f, 0.5f, 0.16f},
                 .lift = 0.04f},
    far_plume{.ramp = {0x0e0b24, 0x18143a, 0x292354, 0x413c74, 0x666296, 0x9694b8},
              .grain = 0.22f,
              .grain_size = {0.5f, 0.5f, 0.16f}},
    pale{.ramp = ramps::pelt, .grain = 0.22f, .grain_size = {0.8f, 0.8f, 0.3f}, .lift = 0.08f},
    beak{.ramp = ramps::gold, .lift = 0.05f},
    rust{.ramp = {0x1c1030, 0x40203c, 0x763a44, 0xb0624a, 0xdc9858, 0xf8d490},
         .grain = 0.24f,
         .grain_size = {0.6f, 0.6f, 0.2f},
         .lift = 0.04f};

void saddle(ClayModel& m, const Stance& s, Vec3 high, float girth) {
    m.part();
    m.egg(high * -1.2f, {5.4f, girth, 1.3f}, high, s.aside, teal);
    m.part();
    m.egg(high * -0.2f, {3.8f, girth * 0.75f, 1.1f}, high, s.aside, leather);
    m.limb(s.forward * 3.4f + high * 0.6f - s.aside * 1.8f, s.forward * 3.4f + high * 0.6f + s.aside * 1.8f,
           0.9f, 0.9f, leather, 0.8f);
    m.part();
    m.limb(s.aside * girth - high * 1.5f, s.aside * (girth * 0.95f) - high * 8.0f, 0.7f, 0.7f, leather);
    m.ball(s.aside * (girth + 0.4f) - high * 4.0f, 1.0f, gold);
}

// An arm of two bones with its feathers: long ones at the tip, short ones towards the body.
void wing(ClayModel& m, const Stance& s, Vec3 root, float side, float lift, float bend,
          const Clay& feathers) {
    const Vec3 out = unit(s.aside * (side * std::cos(lift)) + up * std::sin(lift));
    const Vec3 tip_way = unit(s.aside * (side * std::cos(lift + bend)) + up * std::sin(lift + bend));
    const Vec3 elbow = root + out * 11.0f + s.forward * 2.0f,
               wrist = elbow + tip_way * 11.0f + s.forward * 1.5f;
    m.part();
    for (int i = 0; i < 11; ++i) {
        float t = static_cast<float>(i) / 10;
        Vec3 from = t < 0.5f ? lerp(root, elbow, t * 2) : lerp(elbow, wrist, t * 2 - 1);
        Vec3 way = unit(lerp(-s.forward, tip_way - s.forward * 0.25f, smooth(0.45f, 1, t)));
        float length = qf::lerp(10.0f, 17.0f, smooth(0.1f, 0.9f, t));
        Vec3 flat = unit(glm::cross(way, glm::cross(out, s.forward)));
        const Vec3 point = from + way * (length * 0.95f), neck = point - way * 4.5f;
        m.block(lerp(from, neck, 0.45f), {2.0f, 0.35f, 0.55f * glm::distance(from, neck)}, way, flat, 0.3f,
                feathers, 0.5f);
        m.plate(neck - flat * 2.0f, neck + flat * 2.0f, point, 0.35f, feathers, 0.5f);
    }
    m.part();
    m.limb(root, elbow, 2.6f, 1.9f, feathers, 1);
    m.limb(elbow, wrist, 1.9f, 1.2f, feathers, 1);
}

void bird_head(ClayModel& m, const Stance& s, Vec3 at, Vec3 look, const Clay& feathers, float size) {
    const Vec3 crown = unit(glm::cross(look, s.aside));
    auto h = [&](float x, float z, float y) { return at + (look * x + crown * z + s.aside * y) * size; };
    m.part();
    m.egg(h(0, 0, 0), Vec3(3.2f, 3.6f, 3.2f) * size, crown, s.aside, feathers);
    for (float n : {0.0f, 1.0f, 2.0f})
        m.limb(h(-1.5f, 2.0f - n, 0), h(-6.5f + n, 4.2f - n * 2, 0), 1.3f * size, 0.2f * size, feathers,
               0.6f);
    m.part();
    m.limb(h(2.6f, 0.2f, 0), h(5.4f, -0.3f, 0), 1.7f * size, 1.1f * size, beak, 0.5f);
    m.limb(h(5.4f, -0.3f, 0), h(6.0f, -2.4f, 0), 1.0f * size, 0.15f * size, beak, 0.5f);
    m.stamp(h(1.6f, 0.7f, 2.6f), {"00", "12"}, {Color(0x1a1030), Color(0xffb83c), Color(0xfff4b0)}, true, 3);
}

}

ClayModel gloam_eagle(const Moment& moment) {
    const Stance s(0.50f);
    const float phase = moment.at * tau, beat = std::cos(phase);
    const bool hovers = moment.is("hover") || moment.is("idle");
    const float rise = hovers ? 0.42f : 0.10f;  // it hovers upright, and travels almost level
    const Vec3 along_body = unit(s.forward * std::cos(rise) + up * std::sin(rise)),
               high = unit(up * std::cos(rise) - s.forward * std::sin(rise));
    ClayModel m;
    auto body = [&](float x, float z, float y) { return along_body * x + high * (z - 8) + s.aside * y; };
    wing(m, s, body(2, 4, -4), -1, 0.18f + 0.62f * beat, 0.35f - 0.45f * std::sin(phase), far_plume);
    m.part();
    for (int i = 0; i < 7; ++i) {  // tail
        float n = static_cast<float>(i) - 3;
        Vec3 way = unit(-along_body + s.aside * (n * 0.16f) - high * (0.1f + 0.1f * beat));
        m.block(body(-9, 0, 0) + way * 7.0f, {1.5f, 0.4f, 7.5f}, way, s.aside, 0.3f,
                i % 2 ? plume : far_plume, 0.4f);
    }
    m.part();
    m.egg(body(2, 0, 0), {5.8f, 6.6f, 7.0f}, high, s.aside, plume);
    m.egg(body(-6, 0, 0), {4.8f, 6.0f, 4.8f}, high, s.aside, plume, 3);
    m.egg(body(6.5f, -1.5f, 0), {4.6f, 4.4f, 5.2f}, high, s.aside, pale, 2);
    for (float side : {-1.0f, 1.0f}) {  // talons, drawn up in flight
        Vec3 hip = body(-3, -4, side * 3),
             foot = hip - up * (hovers ? 7.0f : 2.5f) - along_body * (hovers ? 1.0f : 6.5f);
        m.part();
        m.limb(hip, lerp(hip, foot, 0.6f), 2.6f, 1.2f, plume, 1);
        m.limb(lerp(hip, foot, 0.5f), foot, 1.0f, 0.8f, beak);
        for (float claw : {-1.0f, 0.0f, 1.0f})
            m.limb(foot, foot + along_body * 2.2f + s.aside * (claw * 1.3f) - up * 1.2f, 0.7f, 0.15f, beak,
                   0.3f);
    }
    const Vec3 neck = body(11.5f, 3.5f, 0) + up * (0.5f * std::sin(phase));
    m.part();
    m.limb(body(6, 1, 0), neck, 4.6f, 3.2f, pale, 2);
    bird_head(m, s, neck + up * 1.5f + s.forward, unit(s.forward - up * 0.12f), pale, 1.05f);
    saddle(m, s, high, 5.4f);
    wing(m, s, body(2, 4, 4), 1, 0.18f + 0.62f * beat, 0.35f - 0.45f * std::sin(phase), plume);
    m.resize(1.4f);  // larger, so that it looks able to carry its rider
    return m;
}

// Taller than a man at the shoulder.
ClayModel gloam_strider(const Moment& moment) {
    const Stance s(0.48f);
    const float phase = moment.at * tau, gait = moment.at;
    const bool walks = moment.is("walk");
    const float bob = walks ? std::sin(2 * phase) * 1.0f : 0.35f * std::sin(phase);
    ClayModel m;
    // The saddle is the origin and keeps still.
    auto body = [&](float x, float z, float y) { return s.at(x, z - 5.0f, y); };
    for (float side : {-1.0f, 1.0f}) {
        Footfall fall =
            walks ? footfall(gait + (side > 0 ? 0 : 0.5f), 8, 6) : Footfall{side > 0 ? 1.5f : -1.5f, 0};
        Vec3 hip = body(-2, -1, side * 3.6f), foot = s.at(fall.ahead, -20 + fall.high - bob, side * 3.4f);
        Vec3 ankle = foot + up * 7.0f - s.forward * 3.6f, joint = knee(hip, ankle, 6.2f, s.forward);
        m.part();
        m.limb(hip, joint, 3.2f, 1.8f, side > 0 ? rust : plume, 2);
        m.part();
        m.limb(joint, ankle, 1.5f, 1.1f, hoof, 0.5f);
        m.limb(ankle, foot + up * 0.8f, 1.1f, 0.9f, hoof, 0.5f);
        for (float toe : {-1.0f, 1.0f})
            m.limb(foot + up * 0.8f, foot + s.forward * 3.4f + s.aside * (toe * 1.5f) + up * 0.5f, 0.9f,
                   0.35f, hoof, 0.3f);
    }
    m.part();
    for (int i = 0; i < 9; ++i) {  // a plume that glows at its ends, like everything that hunts in the fen
        float n = static_cast<float>(i) - 4, sway = 0.10f * std::sin(phase + n * 0.5f);
        Vec3 way = unit(-s.forward + up * (0.45f - std::abs(n) * 0.10f + sway) + s.aside * (n * 0.14f));
        Vec3 root = body(-8, 1.5f, n * 0.5f), tip = root + way * (15.0f - std::abs(n));
        m.limb(root, lerp(root, tip, 0.6f), 1.2f, 1.5f, rust, 0.5f);
        m.limb(lerp(root, tip, 0.6f), tip, 1.5f, 0.3f, i % 2 ? gloam : rust, 0.5f);
    }
    m.part();
    m.egg(body(0, 0, 0), {8.8f, 4.6f, 4.7f + 0.2f * bob}, up, s.forward, rust);
    m.egg(body(-5, 0.8f, 0), {5.0f, 4.4f, 4.0f}, up, s.forward, rust, 3);
    m.part();  // small wings that can't fly
    for (int i = 0; i < 6; ++i) {
        auto n = static_cast<float>(i);
        Vec3 root = body(4 - n * 1.6f, 2.0f - n * 0.2f, 4.4f),
             way = unit(-s.forward - up * (0.42f + 0.05f * n) + s.aside * 0.1f);
        m.limb(root, root + way * 7.0f, 1.4f, 0.3f, plume, 0.4f);
    }
    const float nod = walks ? 1.8f * std::sin(2 * phase + 0.8f) : 0.8f * std::sin(phase - 0.6f);
    const std::array<Vec3, 4> neck{body(7, 2, 0), body(11.5f, 5.5f, 0), body(11 + nod * 0.4f, 13.5f, 0),
                                   body(14.5f + nod, 20, 0)};
    m.part();
    tube(
        m, 8, [&](float t) { return along(neck, t); }, [](float t) { return qf::lerp(3.4f, 1.7f, t); }, rust,
        1.2f);
    bird_head(m, s, neck[3] + up * 1.5f + s.forward, unit(s.forward - up * 0.18f), pale, 0.95f);
    m.part();
    m.limb(neck[3] + s.forward * 3.0f + s.aside * 2.0f, body(4, 6.5f, 3.0f), 0.35f, 0.35f, leather);
    saddle(m, s, up, 4.2f);
    return m;
}

}
