#include "paint/bodies/beasts.hpp"
#include "paint/bodies/clays.hpp"
#include "paint/bodies/motion.hpp"

// A bell that swims through the air, with a star in it. It closes before it shoots, and its threads trail
// behind it.
namespace qf::paint {

namespace {

struct Jelly {
    Clay bell, hem, thread, star;
    float wide, tall, length;
    int ribs;
    enum class Crown { star, ring, frills } crown;
};

Clay lit(Ramp ramp, float glow) {
    return {.ramp = ramp, .grain = 0.06f, .grain_size = {0.4f, 0.4f, 0.4f}, .glow = glow};
}

Clay jelly(Ramp ramp) { return {.ramp = ramp, .gloss = 0.2f, .grain = 0.08f, .lift = 0.02f}; }

// A night-blue one with one star; a small deep one in a ring of dust; a wide one with skirts like a flower.
const std::array<Jelly, 3> jellies{{
    {jelly({0x120c38, 0x1e1660, 0x2e2488, 0x4438b0, 0x6a5cdc, 0xa8a0f8}), lit(ramps::gloam, 0.66f),
     lit({0x2a1c78, 0x4c34ac, 0x7c5ce0, 0xb088fa, 0xe0c4ff, 0xffffff}, 0.8f), lit(ramps::flame, 1.1f), 1, 1,
     1, 0, Jelly::Crown::star},
    {jelly({0x0a1c38, 0x10384c, 0x185c64, 0x2a8880, 0x5cc0a0, 0xb8f0c8}), lit(ramps::rune, 0.62f),
     lit({0x14505c, 0x1c807c, 0x40b49c, 0x8ce4bc, 0xe4ffe4, 0xffffff}, 0.75f), lit(ramps::gloam, 1.1f), 0.78f,
     1.35f, 0.8f, 4, Jelly::Crown::ring},
    {jelly({0x2c0c40, 0x58184e, 0x902c60, 0xc85072, 0xf48a88, 0xffc8ac}), lit(ramps::ember, 0.95f),
     lit({0x74205c, 0xb83c6c, 0xec7484, 0xffb4a0, 0xffecd0, 0xffffff}, 0.74f), lit(ramps::bolt, 1.1f), 1.28f,
     0.72f, 1.1f, 9, Jelly::Crown::frills},
}};

}

ClayModel star_jelly(const Moment& moment) {
    const Jelly& kind = jellies[moment.species];
    const Motion k = motion(moment);
    const float draw = k.draw(), strike = k.strike();
    // It closes to rise and opens to sink, slowly while it hovers and harder when it travels.
    const bool swims = k.gait >= 0;
    const float pulse = std::sin(k.phase) * (1 - draw) * (1 - strike), rise = -std::cos(k.phase - 0.5f);
    const float shut = (swims ? 0.22f : 0.10f) * pulse + 0.42f * draw - 0.42f * strike;
    const float wide = 10.5f * kind.wide * (1 - shut), tall = 8.2f * kind.tall * (1 + 0.75f * shut);
    const float lean = swims ? 0.30f : 0;
    const Vec3 center(3.5f * strike - 2.0f * draw, 0,
                      27 + rise * (swims ? 3.2f : 1.6f) + 3.5f * draw - 1.5f * strike);
    const Vec3 top = unit(up + right * (lean + 0.25f * strike - 0.15f * draw)),
               aside = unit(right - top * glm::dot(right, top)), out = unit(glm::cross(top, aside));
    auto around = [&](float angle) { return aside * std::cos(angle) + out * std::sin(angle); };
    ClayModel m;

    auto thread = [&](float angle, float from, float length, float girth, const Clay& clay, float lag) {
        const Vec3 root = center + around(angle) * (wide * from) - top * 1.5f;
        Vec3 at = root;
        constexpr int joints = 6;
        for (int j = 1; j <= joints; ++j) {  // each piece hangs where the bell was a moment earlier
            const float t = static_cast<float>(j) / joints, late = k.phase - 1.1f * t * lag - angle;
            const float drag = swims ? 0.95f * t : 0.12f;
            const Vec3 way = unit(-up - right * (drag + 1.1f * strike * t - 0.2f * draw) +
                                  around(angle) * (0.9f * strike * (1 - t) - 0.35f * draw) +
                                  right * (0.32f * std::sin(late)));
            const Vec3 next = at + way * (length * (1 - 0.25f * draw) / joints);
            m.limb(at, next, girth * (1.08f - 0.8f * (t - 1.0f / joints)), girth * (1.08f - 0.8f * t), clay,
                   0.5f);
            at = next;
        }
        return at;
    };
    for (int i = 0; i < 8; ++i) {
        const float angle = tau * (static_cast<float>(i) + 0.25f) / 8;
        m.part();
        const Vec3 end = thread(angle, 0.86f, (17.0f + static_cast<float>(i * 5 % 4) * 2.0f) * kind.length,
                                0.95f, kind.thread, 2);
        m.ball(end, 0.95f, kind.star);
    }
    for (int i = 0; i < 3; ++i) {  // ribbons around its mouth
        m.part();
        thread(tau * static_cast<float>(i) / 3 + 0.6f, 0.25f, 14.0f * kind.length, 2.3f, kind.hem, 3);
    }

    m.part();
    m.egg(center, {wide, wide * 0.92f, tall}, top, aside, kind.bell);
    ClaySolid& hollow = m.egg(center - top * (tall * 0.85f), {wide * 1.15f, wide * 1.1f, tall * 0.8f}, top,
                              aside, kind.bell, 0.5f);
    hollow.carves = true;
    for (int i = 0; i < kind.ribs; ++i) {  // light runs down its seams
        const Vec3 side = around(tau * (static_cast<float>(i) + 0.4f) / static_cast<float>(kind.ribs));
        m.part();
        tube(
            m, 6,
            [&](float t) {
                const float angle = 0.25f + 1.3f * t;
                return center + side * (std::sin(angle) * wide) + top * (std::cos(angle) * tall);
            },
            [](float t) { return 0.5f + 0.35f * t; }, kind.hem, 0.3f);
    }
    if (draw > 0.3f) {  // the star that it is about to throw
        m.part();
        m.ball(center - top * (tall * 0.7f + 4), 1.0f + 2.6f * draw, kind.star);
    }
    m.part();
    const int lobes = kind.crown == Jelly::Crown::frills ? 18 : 12;
    for (int i = 0; i < lobes; ++i) {  // the hem, in scallops
        const float angle = tau * static_cast<float>(i) / static_cast<float>(lobes);
        const float frill =
            kind.crown == Jelly::Crown::frills ? 1.0f + 0.9f * static_cast<float>(i % 2) : 0.6f;
        m.egg(center + around(angle) * (wide * 0.97f) -
                  top * (0.6f + frill + 0.3f * std::sin(k.phase + angle * 3)),
              {1.9f, 1.5f, 1.5f + frill}, top, around(angle + 1.57f), kind.hem, 0.8f);
    }
    // The star inside, and its light on the bell.
    const Vec3 face = center + unit(near * 0.75f + top * 0.8f) * (wide * 0.75f);
    const bool bright = draw > 0.45f || strike > 0.5f;
    const Color deep = kind.star.ramp[2], light = kind.star.ramp[4], white = kind.star.ramp[5];
    m.stamp(face,
            bright ? std::vector<std::string>{"....0....", "....1....", "...121...", "..12221..", "011222110",
                                              "..12221..", "...121...", "....1....", "....0...."}
                   : std::vector<std::string>{"...0...", "...1...", "..121..", "0122210", "..121..",
                                              "...1...", "...0..."},
            {deep, light, white}, true, 12);
    for (int i = 0; i < 9; ++i) {  // smaller stars, far away
        const float angle = 2.4f * static_cast<float>(i) + 0.5f, far = 0.35f + 0.06f * static_cast<float>(i);
        const Vec3 spot = around(angle) * far + top * std::sqrt(1 - far * far);
        m.stamp(center + aside * (glm::dot(spot, aside) * wide) + out * (glm::dot(spot, out) * wide * 0.92f) +
                    top * (glm::dot(spot, top) * tall),
                {i % 3 ? "1" : "10"}, {kind.hem.ramp[3], kind.hem.ramp[5]}, true, 1.5f);
    }
    if (kind.crown == Jelly::Crown::ring)
        for (int i = 0; i < 14; ++i) {  // dust that circles it at a distance
            const float angle = tau * static_cast<float>(i) / 14 + k.phase / 14, size = i % 3 ? 0.7f : 1.25f;
            const float far = wide + 6.0f - 5.5f * draw + 5 * strike;
            m.part();
            m.ball(
                center + turned(around(angle) * far, right, 0.15f) + top + right * (std::cos(angle) * 0.1f),
                size, kind.star);
        }
    return m;
}

}
