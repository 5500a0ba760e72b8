#include "paint/bodies/beasts.hpp"
#include "paint/bodies/clays.hpp"
#include "paint/bodies/motion.hpp"

// A wingless drake with a large mouth. It lies in the mud like a log until its sail goes up.
namespace qf::paint {

namespace {

struct Drake {
    Clay hide, sail;
    float sail_height, horn;
};

Clay muddy(Ramp ramp) {
    return {.ramp = ramp, .grain = 0.16f, .grain_size = {0.4f, 0.4f, 0.4f}, .lift = 0.03f, .plates = 4.5f};
}

// The drake of the marsh, with a sail; a horned drake from salt water; a red one whose sail looks like a
// crown; and another drake of the marsh: old and dark, with a pale sail.
const std::array<Drake, 4> drakes{{
    {muddy({0x131a30, 0x22323e, 0x3a5044, 0x63764a, 0x9ca45a, 0xdcd68c}),
     {.ramp = {0x2a1236, 0x5a1c3e, 0x98343c, 0xd46a38, 0xf4a64a, 0xffe08a}, .lift = 0.12f},
     1,
     0},
    {muddy({0x10163a, 0x1c305c, 0x2c5478, 0x4a8690, 0x84bca4, 0xd4eec4}),
     {.ramp = ramps::sky, .lift = 0.10f},
     0.38f,
     1},
    {muddy({0x1c0e28, 0x42203a, 0x743a40, 0xa86048, 0xd49658, 0xf4d490}),
     {.ramp = ramps::violet, .lift = 0.12f},
     1.45f,
     0.5f},
    {muddy({0x10182a, 0x1a2e36, 0x284638, 0x3f6040, 0x6c8450, 0xb8bc84}),
     {.ramp = {0x1c2440, 0x34506a, 0x5c8c94, 0x98c4b4, 0xd4e8c8, 0xfcfff0}, .lift = 0.14f},
     1.2f,
     0.6f},
}};

}

ClayModel marsh_drake(const Moment& moment) {
    using namespace clays;
    const Drake& kind = drakes[moment.species];
    const Clay &mud = kind.hide, &sail = kind.sail;
    static const Clay pale{.ramp = ramps::belly, .lift = 0.05f}, spine{.ramp = ramps::bristle},
        gum{.ramp = ramps::snout, .lift = 0.05f};
    const Motion k = motion(moment);
    const Stance s(0.48f);
    // Its whole spine moves as it walks.
    const float swing = k.gait < 0 ? 0.3f * std::sin(k.phase) : std::sin(k.gait * tau);
    ClayModel m;
    auto body = [&](float ahead, float high, float out) {
        float x = ahead + 10, z = high - 8;
        return s.at(
            -10 + x * std::cos(k.pitch) + z * std::sin(k.pitch) + k.push * 1.1f,
            8 + z * std::cos(k.pitch) - x * std::sin(k.pitch) * 0.7f - k.crouch * 0.9f + k.breath * 0.4f,
            out + swing * 1.6f * std::sin(ahead * 0.12f));
    };
    const Vec3 high = unit(body(0, 1, 0) - body(0, 0, 0)), forward = unit(body(1, 0, 0) - body(0, 0, 0));
    const float ahead[4] = {8, 8, -9, -9}, out[4] = {7.5f, -7.5f, 7.8f, -7.8f}, beat[4] = {0, 0.5f, 0.5f, 0};
    for (int i = 0; i < 4; ++i) {  // legs that stand out to the sides
        bool fore = i < 2;
        float side = i % 2 ? -1.0f : 1.0f;
        Footfall fall = k.gait < 0 ? Footfall{} : footfall(k.gait + beat[i], 6, 3);
        Vec3 foot = s.at(ahead[i] + 1 + fall.ahead + k.push * (k.leaps() ? 1.0f : 0.3f) +
                             (k.leaps() ? (fore ? 5.0f : -5.0f) : 0),
                         fall.high + (k.leaps() && fore ? 3.5f : 0), out[i]);
        Vec3 hip = body(ahead[i], 8.5f, side * 4.0f),
             joint = knee(hip, foot + up * 1.6f, 5.4f, s.aside * side + up * 0.9f);
        m.part();
        m.limb(hip, joint, 3.1f, 2.3f, mud, 2);
        m.limb(joint, foot + up * 1.4f, 2.3f, 1.7f, mud, 1);
        m.egg(foot + up * 0.9f + s.forward * 1.2f, {2.3f, 2.8f, 1.1f}, up, s.aside, mud, 1);
        m.part();
        for (float claw : {-1.0f, 0.0f, 1.0f}) {
            Vec3 root = foot + s.forward * 3.2f + s.aside * (claw * 1.5f) + up * 0.9f;
            m.limb(root, root + s.forward * 1.9f - up * 0.7f, 0.7f, 0.15f, ivory);
        }
    }
    m.part();
    m.egg(body(3, 9.5f, 0), {6.8f, 9.5f, 5.6f + k.breath * 0.3f}, high, s.aside, mud);
    m.egg(body(-8, 9.0f, 0), {6.0f, 8.0f, 5.0f}, high, s.aside, mud, 4);
    const std::array<Vec3, 5> tail{body(-11, 8.5f, 0), body(-18, 7, -1 - 3 * swing),
                                   s.at(-25, 4.5f, 2 * k.tail - 2 * swing),
                                   s.at(-31, 3, 4.5f + 2.5f * k.tail), s.at(-35, 2.5f, 9 + 3.0f * k.tail)};
    auto way = [&](float t) { return along(tail, t); };
    tube(m, 10, way, [](float t) { return qf::lerp(4.8f, 0.8f, std::sqrt(t)); }, mud, 2);

    // The sail: bones with skin between them. It rises when the drake is about to bite.
    const float rise = 0.55f + 0.45f * k.jaw + 0.06f * k.breath;
    auto bone = [&](int i) {
        float t = static_cast<float>(i) / 8;
        Vec3 root = body(10 - 25 * t, 14.2f - 1.4f * t, 0);
        return std::pair(root, root + high * (12.5f * kind.sail_height * rise * std::sin(0.35f + t * 2.5f)) -
                                   forward * (2.5f + 5.0f * (1 - rise)));
    };
    m.part();
    for (int i = 0; i < 8; ++i) {
        auto [a, a_top] = bone(i);
        auto [b, b_top] = bone(i + 1);
        Vec3 dip = lerp(lerp(a_top, b_top, 0.5f), lerp(a, b, 0.5f), 0.24f);
        m.plate(a, a_top, dip, 0.4f, sail, 0.4f);
        m.plate(a, dip, b, 0.4f, sail, 0.4f);
        m.plate(b, dip, b_top, 0.4f, sail, 0.4f);
    }
    m.part();
    for (int i = 0; i <= 8; ++i)
        m.limb(bone(i).first, lerp(bone(i).first, bone(i).second, 1.08f), 0.9f, 0.35f, spine);

    const Vec3 look = turned(forward, s.aside, k.head * 0.8f - 0.06f),
               crown = turned(high, s.aside, k.head * 0.8f - 0.06f);
    const Vec3 neck = body(12.5f, 10.0f, 0);
    auto head = [&](float x, float z, float y) { return neck + look * x + crown * z + s.aside * y; };
    const float gape = k.jaw * 0.55f;  // the upper jaw lifts, too, like a crocodile's
    const Vec3 upper = turned(look, s.aside, gape * 0.7f), lower = turned(look, s.aside, -gape);
    m.part();
    m.limb(body(7, 9.5f, 0), head(2, 0.5f, 0), 5.6f, 4.6f, mud, 3);
    m.egg(head(4, 1.2f, 0), {4.8f, 4.6f, 3.8f}, crown, s.aside, mud, 2);
    m.limb(head(5, 0.8f, 0), head(5, 0.8f, 0) + upper * 11.0f, 3.6f, 2.3f, mud, 2);
    m.egg(head(5, 1.4f, 0) + upper * 11.5f + crown, {2.2f, 1.9f, 1.6f}, crown, s.aside, mud, 1.5f);
    for (float side : {-1.0f, 1.0f}) m.ball(head(5.5f, 4.3f, side * 2.6f), 1.7f, mud, 1);
    m.part();
    m.limb(head(4, -1.8f, 0), head(4, -1.8f, 0) + lower * 11.5f, 3.0f, 1.8f, pale, 1);
    m.part();
    m.limb(head(5, -0.6f, 0), head(5, -0.8f, 0) + lower * 8.5f, 2.0f, 1.2f, gum);
    m.part();
    for (int i = 0; i < 5; ++i) {
        float x = 4.0f + static_cast<float>(i) * 1.9f;
        for (float side : {-1.0f, 1.0f}) {
            Vec3 above = head(5, -0.9f, side * (2.6f - 0.2f * static_cast<float>(i))) + upper * x;
            m.limb(above, above - crown * 1.9f, 0.6f, 0.12f, ivory);
        }
    }
    if (kind.horn > 0) {
        m.part();
        m.limb(head(5, 1.4f, 0) + upper * 9.5f + crown,
               head(5, 1.4f, 0) + upper * 11.5f + crown * (1 + 7.5f * kind.horn), 1.6f, 0.2f, ivory);
    }
    m.stamp(head(6.3f, 4.7f, 3.9f), {"11.", "021"}, {Color(0x1a1030), Color(0xffd84a), Color(0xffffd0)}, true,
            3);
    return m;
}

}
