#include "paint/bodies/beasts.hpp"
#include "paint/bodies/clays.hpp"
#include "paint/bodies/cloth.hpp"
#include "paint/bodies/motion.hpp"

// Bodies without weight: a flame with a face, and an empty cloak.
namespace qf::paint {

using namespace clays;

struct Wisp {
    Clay flame, veil, core, spark;
    float tall;
    enum class Below { hem, torch, moon } below;
};

Clay burning(Ramp ramp, float glow) {
    return {.ramp = ramp, .grain = 0.10f, .grain_size = {0.5f, 0.5f, 0.3f}, .glow = glow};
}

// The wisp of the fen; a wisp with a torch; a wisp that lies in a crescent moon.
static const std::array<Wisp, 3> wisps{{
    {clays::spirit, clays::veil, clays::spirit_core, clays::rune, 1, Wisp::Below::hem},
    {burning(ramps::flame, 0.74f),
     burning({0x5a1638, 0x8c2440, 0xc43c3c, 0xec6c3c, 0xffa850, 0xffe090}, 0.7f),
     burning({0xf5803c, 0xffbe50, 0xffe480, 0xfff8c0, 0xffffff, 0xffffff}, 0.92f), clays::flame, 1.35f,
     Wisp::Below::torch},
    {burning(ramps::venom, 0.66f),
     burning({0x12403c, 0x1c6444, 0x2f9048, 0x5cbc50, 0x9ce068, 0xdcffa0}, 0.7f),
     burning({0x6cd048, 0xb4f060, 0xe0ffa0, 0xf8ffe0, 0xffffff, 0xffffff}, 0.92f), clays::gloam, 0.72f,
     Wisp::Below::moon},
}};

static void hang_below(ClayModel& m, const Wisp& kind, const Flare& f, Vec3 center, float radius) {
    if (kind.below == Wisp::Below::torch) {
        const Vec3 top = center - up * 3.0f,
                   end = center - up * (15.5f - 2 * f.draw) - right * (f.trail * 3.5f);
        m.part();
        m.limb(top, end, 1.9f, 1.1f, clays::wood);
        m.part();
        m.egg(lerp(top, end, 0.3f), {2.9f, 2.9f, 1.2f}, unit(top - end), right, clays::iron);
        return;
    }
    if (kind.below == Wisp::Below::moon) {  // the moon's horns close over it before it strikes
        const float reach = 8.8f - 1.6f * f.draw + 2.5f * f.strike,
                    ends = 2.25f + 0.45f * f.draw - 0.35f * f.strike;
        m.part();
        tube(
            m, 14,
            [&](float t) {
                const float angle = (2 * t - 1) * ends + 0.12f * std::sin(f.phase) - 0.25f * f.trail;
                return center + right * (std::sin(angle) * reach) - up * (std::cos(angle) * reach - 1.5f);
            },
            [](float t) { return 0.3f + 2.5f * std::sin(t * pi); }, kind.core, 0.6f);
        return;
    }
    for (int i = 0; i < 4; ++i) {  // a tattered hem
        const auto n = static_cast<float>(i);
        const Vec3 at = center + Vec3((n - 1.5f) * 2.3f, -1, -radius * 0.55f);
        m.limb(at,
               at + Vec3(-f.trail * 3 + 0.9f * std::sin(f.phase + n * 2), 0,
                         -4.5f - static_cast<float>(i % 2) * 2.5f),
               2.0f, 0.3f, kind.veil, 1.2f);
    }
}

ClayModel gloamfen_wisp(const Moment& moment) {
    const Wisp& kind = wisps[moment.species];
    const Clay &spirit = kind.flame, &veil = kind.veil, &spirit_core = kind.core, &rune = kind.spark;
    const Flare f(motion(moment));
    const float radius = 5.2f + f.strike * 2.2f - f.draw * 1.6f;
    const Vec3 center(f.strike * 4 - f.draw * 2, 0, 17 + std::sin(f.phase) * 1.3f + f.draw * 2);
    ClayModel m;
    m.part();
    for (int i = 0; i < 7; ++i) {  // tongues of flame behind the face, the middle ones longest
        float side = static_cast<float>(i - 3) / 3,
              tall = 12.5f - 6.5f * std::abs(side) + f.strike * 5 + f.draw * (9 - 8 * std::abs(side));
        Vec3 at = center + Vec3(side * radius * (0.72f + 0.35f * f.strike), -2.0f, radius * 0.15f);
        for (int j = 1; j <= 4; ++j) {
            auto n = static_cast<float>(j);
            Vec3 next = at + Vec3(-f.trail * n * 0.8f +
                                      0.75f * std::sin(f.phase + static_cast<float>(i) * 2.1f - n * 1.1f) +
                                      side * 0.35f,
                                  0, tall * kind.tall / 4);
            m.limb(at, next, 3.0f - 0.5f * n, 2.5f - 0.55f * n, j < 3 ? spirit : veil, 1.2f);
            at = next;
        }
    }
    hang_below(m, kind, f, center, radius);
    m.part();
    m.ball(center + Vec3(0.6f, 1, 0), radius * 0.93f, spirit_core);
    for (float x : {-1.2f, 2.6f})
        m.stamp(center + Vec3(x + 0.9f, radius, 0.4f), {x < 0 ? "0.." : "..0", "000", "000", ".0."},
                {Color(0x24104e)}, false, 9);
    for (int i = 0; i < 3; ++i) {  // sparks that circle it
        float angle = static_cast<float>(i) * tau / 3 + f.phase / 3 + f.strike * 2;
        m.part();
        m.ball(center + Vec3(std::cos(angle) * (10 - f.draw * 4), std::sin(angle) * (9 - f.draw * 4),
                             1 + std::sin(angle * 2)),
               0.9f + f.draw * 1.1f, rune);
    }
    return m;
}

struct Shade {
    Clay shroud;
    Color eye, eye_light;
    enum class Head { stag, ram, bare } head;
};

Clay rag(Ramp ramp) {
    return {.ramp = ramp, .grain = 0.16f, .grain_size = {0.7f, 0.7f, 0.2f}, .lift = 0.04f};
}

static const std::array<Shade, 3> shades{{
    {rag({0x0b0d20, 0x131a36, 0x1c2c4e, 0x2c4668, 0x4c6f86, 0x86a8a8}), Color(0x1c6a80), Color(0xa8ffdc),
     Shade::Head::stag},
    {rag({0x160c22, 0x301834, 0x542840, 0x80424a, 0xac6c58, 0xd8a880}), Color(0x8c2440), Color(0xffbe50),
     Shade::Head::ram},
    {rag({0x0f1426, 0x1c2a38, 0x2e4844, 0x4c6c54, 0x7c9870, 0xbccca0}), Color(0x2f9a48), Color(0xeaffa8),
     Shade::Head::bare},
}};

ClayModel lost_shade(const Moment& moment) {
    const Shade& kind = shades[moment.species];
    const Clay& shroud = kind.shroud;
    static const Clay bone{.ramp = ramps::bone, .lift = 0.14f};
    const Motion k = motion(moment);
    const Flare f(k);
    const Stance s(0.85f);
    const float lean = 0.12f + f.trail * 0.10f + f.strike * 0.5f - f.draw * 0.28f;
    const Vec3 high = unit(up * std::cos(lean) + s.forward * std::sin(lean));
    const Vec3 hip = s.at(f.strike * 6 - f.draw * 3, 13 + std::sin(f.phase) * 1.0f + f.draw, 0);
    const Vec3 chest = hip + high * 10.0f, head = chest + high * 6.0f + s.forward * 3.0f;
    ClayModel m;
    m.part();
    m.limb(hip - high * 4.0f, chest, 2.6f, 4.6f, shroud, 3);
    Cape rags{.length = 27,
              .flare = 0.20f,
              .sway = 0.12f + f.trail * 0.28f + f.strike * 0.55f,
              .wave = 0.8f,
              .phase = f.phase};
    hang_cape(m, chest + high * 1.5f, s.forward, s.aside, rags, shroud);
    for (int i = 0; i < 6; ++i) {  // rags of unequal length in front
        auto n = static_cast<float>(i);
        Vec3 at = chest + s.forward * 3.0f + s.aside * ((n - 2.5f) * 1.7f) - up * 2.0f;
        float length = 15.0f + static_cast<float>(i * 3 % 5) * 2.0f;
        for (int j = 1; j <= 4; ++j) {
            float down = static_cast<float>(j) / 4;
            Vec3 next = at + unit(-up - s.forward * (f.trail * 0.5f * down + f.strike * 0.8f * down) +
                                  s.aside * (0.2f * std::sin(f.phase - down * 3 + n))) *
                                 (length / 4);
            m.limb(at, next, 2.3f - 0.4f * static_cast<float>(j - 1), 1.9f - 0.42f * static_cast<float>(j),
                   shroud, 1.0f);
            at = next;
        }
    }
    for (float side : {1.0f, -1.0f}) {  // arms longer than a man's, ending in four claws
        Vec3 shoulder = chest + s.aside * (side * 5.0f) + high * 0.5f;
        Vec3 hand = chest + s.at(6.0f + f.strike * 9 - f.draw * 9,
                                 -5.0f + f.draw * 23 - f.strike * 2 + std::sin(f.phase + side) * 0.8f,
                                 side * (7.5f + f.draw * 7 - f.strike * 3));
        Vec3 elbow = knee(shoulder, hand, 8.5f, s.aside * side - s.forward * 0.6f + up * 0.2f);
        m.part();
        m.limb(shoulder, elbow, 2.4f, 1.8f, shroud, 1);
        m.limb(elbow, lerp(elbow, hand, 0.8f), 2.4f, 1.5f, shroud, 1);
        m.part();
        const Vec3 way = unit(hand - elbow + s.forward * (f.strike * 4));
        for (int c = 0; c < 4; ++c) {
            Vec3 spread = s.aside * (static_cast<float>(c) - 1.5f) * 0.9f;
            m.limb(hand + spread * 0.5f,
                   hand + way * (4.0f + 2 * f.draw) + spread * (1.0f + f.strike + 2 * f.draw) -
                       up * (1.2f * (1 - f.draw)),
                   0.75f, 0.12f, bone, 0.4f);
        }
    }
    const Vec3 look = turned(s.forward, s.aside, -0.22f + f.strike * 0.3f + f.draw * 0.25f),
               crown = unit(glm::cross(look, s.aside));
    auto skull = [&](float x, float z, float y) { return head + look * x + crown * z + s.aside * y; };
    m.part();
    m.egg(skull(-1.8f, 0.2f, 0), {4.8f, 4.8f, 5.0f}, crown, s.aside, shroud, 2);
    m.limb(skull(-2.0f, 1.5f, 0), chest + high * 1.0f, 4.0f, 5.0f, shroud, 2.5f);
    m.part();  // the mask: a stag's skull
    m.limb(skull(2.6f, 0.6f, 0), skull(7.4f, -3.4f - f.strike, 0), 3.0f, 1.5f, bone, 1.5f);
    m.egg(skull(2.2f, 1.2f, 0), {3.5f, 2.4f, 3.0f}, crown, s.aside, bone, 1);
    for (float side : {-1.0f, 1.0f}) {  // the horns or antlers that it had when it was alive
        m.part();
        if (kind.head == Shade::Head::stag) {
            Vec3 root = skull(0.5f, 3.6f, side * 2.0f), bend = skull(-3.0f, 9.0f, side * 4.0f),
                 tip = skull(0.5f, 17.0f, side * 5.0f);
            m.limb(root, bend, 1.2f, 1.0f, bone, 0.4f);
            m.limb(bend, tip, 1.0f, 0.2f, bone, 0.4f);
            m.limb(lerp(root, bend, 0.6f), skull(3.0f, 10.0f, side * 3.6f), 0.9f, 0.2f, bone, 0.4f);
            m.limb(lerp(bend, tip, 0.3f), skull(-6.5f, 14.0f, side * 4.6f), 0.9f, 0.2f, bone, 0.4f);
        }
        if (kind.head == Shade::Head::ram) {
            auto curl = [&](float t) {
                float around = 1.1f + t * 4.6f, radius = 5.2f - 2.2f * t;
                return skull(0.5f + std::cos(around) * radius, 2.0f + std::sin(around) * radius,
                             side * (3.6f + 4.0f * t));
            };
            tube(m, 9, curl, [](float t) { return qf::lerp(1.9f, 0.3f, t); }, bone, 0.4f);
        }
        // The eyes flare before the blow.
        const auto eye = f.draw > 0.4f ? std::vector<std::string>{"011", "111", "110"}
                                       : std::vector<std::string>{"01", "11"};
        m.stamp(skull(4.0f, 0.7f, side * 1.9f), eye, {kind.eye, kind.eye_light}, true, 4);
    }
    return m;
}

}
