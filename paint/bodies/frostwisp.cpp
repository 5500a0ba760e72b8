/*
 * Builds the model of a floating heart for one moment. The species picks a row of the table, and
 * the motion is boiled down to a Flare whose draw, strike, trail and phase drive the shape. The
 * heart goes in first, then the row's own function grows ice around the same centre, and the eyes
 * are stamped last. The three growth functions keep no state of their own, so the same moment
 * gives the same shape again.
 */
#include "paint/bodies/beasts.hpp"
#include "paint/bodies/clays.hpp"
#include "paint/bodies/motion.hpp"

// A heart of ice with a face, and ice that has grown around it.
namespace qf::paint {

namespace {

struct Frost {
    Clay heart, ice, deep_ice;
    Color eyes;
    // Points to one of the growth functions below, and gets the row itself so that it can choose
    // among its clays.
    void (*grow)(ClayModel&, const Frost&, const Flare&, Vec3 center);
};

// The address in top is stored, so the clay it points to must live as long as the table does.
Clay crystal(Ramp ramp, const Clay* top = nullptr) {
    return {.ramp = ramp, .top = top, .top_from = 0.6f, .lift = 0.11f, .bevel = 0.21f};
}

// Splinters behind the heart and beside it, so that its face stays free; the middle ones are the tallest.
void crown(ClayModel& m, const Frost& kind, const Flare& f, Vec3 center) {
    // Scales how far the roots stand from the centre: 4.4 at rest, about 3.1 at a full draw and
    // 6.8 at a full strike.
    const float spread = 1 + f.strike * 0.55f - f.draw * 0.30f;
    for (int i = 0; i < 11; ++i) {
        const auto n = static_cast<float>(i);
        // middle runs from 0 at both ends to 1 at i = 5. Odd splinters gain less, so the centre
        // one is 9.55 tall, its even neighbours are 10.6, and the outermost are 5.
        const float middle = 1 - std::abs(n - 5) / 5, tall = 5.0f + 7.0f * middle * (i % 2 ? 0.65f : 1.0f);
        const Vec2 around = direction_at(pi + n * pi / 10 + 0.08f * std::sin(f.phase + n));
        const Vec3 out(around.x, around.y, 0),
            root =
                center + out * (4.4f * spread) + up * (middle * 2.5f - 2.0f + std::sin(f.phase + n) * 0.4f),
            way = unit(up * (0.35f + middle - f.strike * 0.3f) + out * (0.9f - 0.6f * middle + f.strike) -
                       right * (f.trail * 0.30f));
        const Clay& ice = i % 2 ? kind.deep_ice : kind.ice;
        m.part();
        // The cross product needs way and out to differ in direction. Even at a strike of 1 the
        // outermost splinters keep an upward share of 0.35 - 0.3 = 0.05, which prevents a zero
        // vector here.
        m.block(root + way * (tall * 0.25f), {1.5f, 1.3f, tall * 0.42f}, way, unit(glm::cross(way, out)),
                0.2f, ice);
        m.limb(root + way * (tall * 0.6f), root + way * tall, 1.2f, 0.05f, ice, 0.4f);
    }
    m.part();  // the long icicle below it
    m.limb(center - up * 4.0f, center - up * (13.0f - f.draw * 3) - right * (f.trail * 3), 2.4f, 0.1f,
           kind.deep_ice);
}

// A snowflake that turns: after a sixth of the way round it is the same again.
void flake(ClayModel& m, const Frost& kind, const Flare& f, Vec3 center) {
    const Vec3 rise = unit(up * 0.85f - near * 0.5f);  // it faces the viewer
    // The arms reach 14.5 at rest, 9 at a full draw and 19 at a full strike, well beyond their
    // roots at 3.5.
    const float reach = 14.5f - 5.5f * f.draw + 4.5f * f.strike;
    for (int i = 0; i < 6; ++i) {
        // While the phase runs through one full turn, the flake turns by just one arm, so the last
        // frame of a cycle joins the first.
        const float angle = tau * static_cast<float>(i) / 6 + f.phase / 6 + 0.5f;
        const Vec3 way = right * std::cos(angle) + rise * std::sin(angle),
                   aside = rise * std::cos(angle) - right * std::sin(angle);
        const Vec3 root = center - near * 2.0f + way * 3.5f, end = center - near * 2.0f + way * reach;
        m.part();
        m.limb(root, end, 1.5f, 0.7f, kind.ice);
        for (float side : {-1.0f, 1.0f})
            for (float t : {0.42f, 0.74f}) {
                // The inner forks are the longer ones: at rest about 5.1 at t = 0.42 and 3.1 at t
                // = 0.74. Adding or taking away aside sets them at 45 degrees to the arm.
                const Vec3 fork = lerp(root, end, t);
                m.limb(fork, fork + unit(way + aside * side) * (reach * 0.42f * (1.25f - t)), 1.05f, 0.4f,
                       kind.deep_ice, 0.3f);
            }
        m.ball(end, 1.2f, kind.heart);
    }
}

// A broken stone: it closes before it strikes, and then shows its inside.
void geode(ClayModel& m, const Frost& kind, const Flare& f, Vec3 center) {
    // Rests near 0.55, falls to about 0.05 at a full draw and rises to about 1.15 at a full
    // strike. The ring of stones is then about 8.1, 6.0 or 10.6 wide from the centre.
    const float open = 0.55f + 0.08f * std::sin(f.phase) - 0.5f * f.draw + 0.6f * f.strike;
    for (int i = 0; i < 9; ++i) {
        const auto n = static_cast<float>(i);
        const float angle = tau * n / 9 + 0.35f, size = 1 + 0.22f * std::sin(n * 2.3f);
        const Vec3 way = right * std::cos(angle) + up * std::sin(angle),
                   at = center - near * (1.0f - 3.5f * f.draw) + way * (5.8f + 4.2f * open);
        m.part();
        m.block(at, {3.0f * size, 3.6f, 2.6f * size}, unit(way + near * 0.35f), unit(glm::cross(way, near)),
                0.9f, kind.deep_ice);
        m.part();
        // A crystal leans inward from its stone: at rest it ends about 4.5 from the middle while
        // the stone stands at 8.1.
        m.limb(at + near * 3.4f, center + way * (3.4f + 2.0f * open) + near * 5.5f, 1.7f, 0.25f, kind.ice);
    }
    for (int i = 0; i < 3; ++i) {  // crumbs that follow it down
        const auto n = static_cast<float>(i);
        m.part();
        m.ball(
            center - up * (12.5f + n * 2.6f + 0.8f * std::sin(f.phase + n * 2)) - right * (f.trail * n * 2),
            1.7f - 0.4f * n, kind.deep_ice);
    }
}

const Clay hoarfrost{.ramp = ramps::belly, .lift = 0.1f};

// Indexed directly by the species, so the order of the rows matters and a species must be 0 to 2.
const std::array<Frost, 3> frosts{{
    {{.ramp = ramps::frost, .glow = 1.05f},
     crystal(ramps::frost),
     crystal({0x141c48, 0x203a78, 0x3264a8, 0x5a9cd0, 0x9cd8ec, 0xe8fcff}),
     Color(0x142a6a),
     crown},
    {{.ramp = {0x3a4a9c, 0x6484d0, 0x9cbcf0, 0xd0e8ff, 0xffffff, 0xffffff}, .glow = 1.05f},
     crystal({0x1c2468, 0x34509c, 0x5888d0, 0x8cc0ec, 0xc8f0fc, 0xffffff}),
     crystal({0x182060, 0x2c4490, 0x4c78c4, 0x7cace4, 0xb0dcf8, 0xf0fcff}),
     Color(0x2a2a74),
     flake},
    {{.ramp = {0x7c2a7c, 0xc04c9c, 0xf084b8, 0xffc0d4, 0xfff0f0, 0xffffff}, .glow = 1.05f},
     crystal({0x4a1c6c, 0x7c3498, 0xb45cc0, 0xe494d8, 0xffd0ec, 0xffffff}),
     crystal(ramps::slate, &hoarfrost),
     Color(0x4a1458),
     geode},
}};

}

ClayModel frostwisp(const Moment& moment) {
    const Frost& kind = frosts[moment.species];
    const Flare f(motion(moment));
    const Vec3 center(f.strike * 5 - f.draw * 2, 0, 17 + std::sin(f.phase) * 1.2f + f.draw * 1.5f);
    ClayModel m;
    m.part();
    m.egg(center + near * 2.0f, {4.6f, 4.0f, 5.2f}, up, right, kind.heart);
    kind.grow(m, kind, f, center);
    // The eyes mirror each other: the sign of x decides which upper corner is filled.
    for (float x : {-1.7f, 2.1f})
        m.stamp(center + Vec3(x + 0.3f, 6.0f, 0.8f), {x < 0 ? "0.." : "..0", "000", "000"}, {kind.eyes},
                false, 9);
    return m;
}

}
