#include "paint/bodies/clays.hpp"
#include "paint/bodies/great_ones.hpp"
#include "paint/bodies/robe.hpp"

// The Vesper Ferrier, who wears his boat.
namespace qf::paint {

ClayModel ferrier(const BossMove& k) {
    using namespace clays;
    static const Clay robe{.ramp = {0x0c1830, 0x143048, 0x20505e, 0x3c7a78, 0x74aa98, 0xc4dcc0},
                           .grain = 0.12f},
        sleeve{.ramp = ramps::dark_teal, .lift = 0.06f}, bones{.ramp = ramps::bone, .lift = 0.24f},
        hull{.ramp = {0x1c1230, 0x3a2238, 0x603a42, 0x8e5c50, 0xbc8a66, 0xe6c490},
             .grain = 0.26f,
             .grain_size = {0.9f, 0.9f, 0.10f},
             .top = &moss,
             .top_from = 0.95f},
        dark_hull{.ramp = {0x180e2c, 0x301c34, 0x50303c, 0x784c48, 0xa27458, 0xcca87c},
                  .grain = 0.26f,
                  .grain_size = {0.9f, 0.9f, 0.10f}},
        keel{.ramp = ramps::dead_wood},
        soul{.ramp = {0x146070, 0x26a0a0, 0x64dcc0, 0xb8ffe0, 0xf0fff4, 0xffffff}, .glow = 0.95f};
    Robe r(k, {13, 5.0f, 0.34f, 15}, robe, sleeve, bones, 0);
    ClayModel& m = r.m;
    const Stance& s = r.s;

    // The boat is upside down over his head and down his back, its bow ahead of him.
    const Vec3 way = unit(r.high * 0.72f + s.forward * 0.62f), out = unit(glm::cross(s.aside, way));
    const Vec3 over = out.z > 0 ? out : -out, middle = r.chest + over * 8.5f - way * 2.0f;
    auto strake = [&](float around, float t) {  // one plank, from the stern at -1 to the bow at 1
        const float full = std::sqrt(std::max(1 - t * t * (t > 0 ? t * t : 1), 0.0f));
        return middle + way * (t * 28) +
               over * (5.5f * std::cos(around) * full - 6 * t * t + (t > 0 ? 9 * t * t * t : 0)) +
               s.aside * (9.5f * std::sin(around) * full);
    };
    for (int i = -4; i <= 4; ++i) {
        const float around = static_cast<float>(i) * 0.42f;
        m.part();
        tube(
            m, 12, [&](float t) { return strake(around, 2 * t - 1); },
            [](float t) { return 1.3f + 1.3f * std::sin(t * pi); }, i % 2 ? hull : dark_hull, 0.5f);
    }
    m.part();
    tube(
        m, 12, [&](float t) { return strake(0, 2 * t - 1) + over * 2.2f; }, [](float) { return 1.1f; }, keel,
        0.5f);
    m.limb(strake(0, 1), strake(0, 1) + way * 2.0f + over * 6.0f, 2.0f, 1.1f, keel, 1);
    m.part();
    m.ball(strake(0, 1) + way * 2.6f + over * 8.5f, 2.4f, k.fallen > 0.5f ? keel : soul);

    const Vec3 look = unit(s.forward - up * (0.12f + 0.3f * k.fallen)),
               crown = unit(glm::cross(look, s.aside));
    auto h = [&](float x, float z, float y) { return r.head + look * x + crown * z + s.aside * y; };
    m.part();
    m.egg(h(-1.8f, -1.0f, 0), {5.2f, 4.4f, 5.6f}, crown, s.aside, sleeve, 1);
    m.limb(h(-1.5f, -3, 0), r.chest + r.high * 2.0f, 5.0f, 5.6f, sleeve, 2);
    m.part();  // a skull under the gunwale
    m.egg(h(0.5f, -1, 0), {3.9f, 4.1f, 4.3f}, crown, s.aside, bones);
    m.limb(h(3.0f, -3.4f, 0), h(3.6f, -5.0f - 1.6f * k.jaw, 0), 2.3f, 1.6f, bones, 0.8f);
    m.part();
    for (int i = 0; i < 5; ++i) {  // weed for a beard
        const float n = static_cast<float>(i) - 2;
        m.limb(h(3.2f, -5.5f - 1.4f * k.jaw, n * 0.9f),
               h(3.0f + 0.4f * std::sin(k.phase + n), -13.0f + std::abs(n) * 1.6f, n * 1.3f), 1.2f, 0.3f,
               moss, 0.6f);
    }
    for (float side : {-1.5f, 1.7f})
        m.stamp(h(4.4f, -0.6f, side), {"0000", "0110", "0120", ".00."},
                {Color(0x14203c), k.fallen > 0.5f ? Color(0x14203c) : Color(0x3cc4b4),
                 k.fallen > 0.5f ? Color(0x14203c) : Color(0xf0fff4)},
                k.fallen <= 0.5f, 4);

    // An anchor in one hand, and the lantern of his bow in the other.
    const float swing = 0.35f * std::sin(k.phase) * (k.gait >= 0 ? 1.0f : 0.4f);
    const Vec3 hand = r.hands[1],
               hang = unit(-up * (1 - 1.7f * k.raise) +
                           s.forward * (0.15f + 1.6f * k.reach - 0.6f * k.raise) + right * (swing * 0.4f));
    const float chain = 7 + 5 * k.raise + 9 * k.reach;
    m.part();
    for (int i = 0; i <= 6; ++i) m.ball(hand + hang * (chain * static_cast<float>(i) / 6), 1.0f, iron);
    const Vec3 ring = hand + hang * chain, crown_of = ring + hang * 11.0f,
               across = unit(glm::cross(hang, near));
    m.part();
    m.limb(ring, crown_of, 1.3f, 1.5f, iron);
    m.limb(ring + hang * 2.4f - across * 3.6f, ring + hang * 2.4f + across * 3.6f, 1.0f, 1.0f, iron);
    for (float side : {-1.0f, 1.0f}) {
        const Vec3 bend = crown_of + across * (side * 4.8f) - hang * 1.6f,
                   tip = crown_of + across * (side * 7.2f) - hang * 6.0f;
        m.limb(crown_of, bend, 1.6f, 1.4f, iron, 0.6f);
        m.limb(bend, tip, 1.5f, 0.5f, iron, 0.6f);
    }
    const Vec3 lamp = r.hands[0] + s.forward * 2.0f - up * 4.5f;
    m.part();
    m.limb(r.hands[0], lamp + up * 2.0f, 0.4f, 0.4f, iron);
    m.egg(lamp + up * 2.4f, {2.5f, 2.5f, 0.8f}, up, right, iron);
    m.part();
    m.egg(lamp, {2.0f + 1.6f * k.glow, 2.0f + 1.6f * k.glow, 2.4f + 1.4f * k.glow}, up, right, soul);
    m.resize(1.12f);
    m.settle();
    return std::move(m);
}

}
