/*
 * Poses a walking pile of boulders for one moment. The push is split into a raising of the arms
 * and a slam, and these two bend the trunk, throw the fists and light the eyes. The trunk hangs on
 * a body() mapping, while feet and fists are placed in the stance and joined to it by the limbs.
 * What grows on the rock comes last: a Torso hands the finished mapping to the function that the
 * species calls for.
 */
#include "paint/bodies/beasts.hpp"
#include "paint/bodies/clays.hpp"
#include "paint/bodies/motion.hpp"

// Living boulders: fists as large as the head, moss on the shoulders, a rune in place of the heart.
namespace qf::paint {

namespace {

struct Golem {
    Clay stone, slate, growth;
    Color rune, bright, brightest;
    enum class Grown { grass, crystal, chimney } grown;
};

// A null top gives bare rock. Otherwise the address is stored, so the covering clay must outlive
// the golem table.
Clay boulder(Ramp ramp, const Clay* top) {
    return {.ramp = ramp,
            .grain = 0.20f,
            .grain_size = {0.45f, 0.45f, 0.45f},
            .top = top,
            .top_from = 0.76f,
            .lift = 0.06f,
            .plates = 9};
}
const Clay snow_cap{.ramp = ramps::belly, .lift = 0.14f};

// Moss and meadow; crystal that pushed through the rock; a kiln with its fire.
const std::array<Golem, 3> golems{{
    {clays::stone, clays::slate, clays::moss, Color(0x2aa6a8), Color(0x7cecd0), Color(0xf0fff4),
     Golem::Grown::grass},
    {boulder(ramps::slate, &snow_cap), boulder(ramps::night, nullptr), clays::bolt, Color(0x3a82dc),
     Color(0xa4ecff), Color(0xffffff), Golem::Grown::crystal},
    {boulder({0x200e28, 0x46203a, 0x7a3a40, 0xb0624a, 0xdc9a5c, 0xf8d898}, nullptr),
     boulder(ramps::hoof, nullptr), clays::flame, Color(0xd2453a), Color(0xffbe50), Color(0xffffe8),
     Golem::Grown::chimney},
}};

struct Torso {
    // Holds the body mapping of golem(), which refers to that function's local values. A Torso
    // must therefore not be kept after golem() returns.
    std::function<Vec3(float ahead, float high, float out)> at;
    Vec3 high;
    Stance stance;
    float phase, rise;  // of the arms, 0 to 1
};

void turf(ClayModel& m, const Golem& kind, const Torso& torso) {
    const float wind = 0.6f * std::sin(torso.phase - 0.9f);
    m.part();
    for (int i = 0; i < 15; ++i) {
        // Fifteen blades make five tufts of three: i / 3 picks the tuft and i % 3 - 1 the lean,
        // from -1 to 1. Blade 7, for one, is the upright middle of tuft 2.
        const auto n = static_cast<float>(i / 3), lean = static_cast<float>(i % 3 - 1);
        const Vec3 root = torso.at(-3 + n * 0.5f, 31.5f - static_cast<float>(i / 3 % 2), -7 + n * 4.0f);
        // The root follows the torso, but the blade is laid out in the stance, so the grass keeps
        // standing when the torso bends. The middle blade rises 4.2 and its neighbours 3.2.
        m.limb(root, root + torso.stance.at(lean * 1.6f, 4.2f - std::abs(lean), lean + wind), 0.7f, 0.25f,
               kind.growth, 0.3f);
    }
}

// Crystals that broke out of its back and shoulders.
void crystals(ClayModel& m, const Golem& kind, const Torso& torso) {
    for (int i = 0; i < 7; ++i) {
        // Odd crystals are 8 tall. The even ones shrink outwards, 12.3 beside the middle and 9.9
        // at the ends, so the one right in the middle is a short one.
        const float side = static_cast<float>(i) - 3, tall = i % 2 ? 8.0f : 13.5f - std::abs(side) * 1.2f;
        const Vec3 root = torso.at(-4.5f, 29.0f - std::abs(side) * 0.5f, side * 4.2f),
                   way =
                       unit(torso.high + torso.stance.aside * (side * 0.24f) - torso.stance.forward * 0.35f);
        m.part();
        m.block(root + way * (tall * 0.35f), {2, 2, tall * 0.45f}, way, torso.stance.aside, 0.3f,
                kind.growth);
        // The tip starts at three quarters of the height and runs past it: a crystal of 12.3 ends
        // about 14.1 from its root.
        m.limb(root + way * (tall * 0.75f), root + way * (tall * 1.15f), 1.7f, 0.1f, kind.growth, 0.3f);
    }
}

void chimney(ClayModel& m, const Golem& kind, const Torso& torso) {
    // Both ends go through the torso, so the chimney leans with the back.
    const Vec3 foot = torso.at(-5, 29, -3), top = torso.at(-7, 41.5f, -3.5f), way = unit(top - foot),
               aside = torso.stance.aside;
    m.part();
    m.block(lerp(foot, top, 0.45f), {4, 4, 6.5f}, way, aside, 1, kind.slate);
    m.part();
    m.block(top, {4.9f, 4.9f, 1.5f}, way, aside, 0.7f, kind.stone);
    m.part();
    for (float n : {0.0f, 1.0f, 2.0f, 3.0f}) {
        // The flames rise along the world's up even when the chimney leans. They flicker between
        // 2.5 and 5.5, and fully raised arms add 4.
        const float tall = 4 + 1.5f * std::sin(torso.phase * 2 + n * 1.9f) + 4 * torso.rise;
        const Vec3 root = top + aside * (n * 1.6f - 2.4f) + way;
        m.limb(root, root + up * tall - torso.stance.forward, 1.9f, 0.2f, kind.growth, 0.6f);
    }
    m.part();  // the fire door
    m.block(torso.at(7.6f, 21, 0), {3.6f, 1.4f, 2.6f}, torso.high, aside, 0.8f, kind.growth);
}

}

ClayModel golem(const Moment& moment) {
    const Golem& kind = golems[moment.species];
    const Clay &stone = kind.stone, &slate = kind.slate;
    const Motion k = motion(moment);
    const Stance s(0.85f);
    // A negative push raises the arms and a positive one slams them down, so at most one of the
    // two is above zero. A push of -3 gives a rise of 0.5, and a push of 12 a slam of 1.
    const float rise = k.push < 0 ? -k.push / 6 : 0, slam = k.push > 0 ? k.push / 12 : 0;
    // Its weight shifts from foot to foot.
    const float sway = k.gait < 0 ? 0.35f * k.tail : std::sin(k.gait * tau);
    ClayModel m;
    // Bends about the height of the hips, 12, and ahead of that shifts with the blow. At a full
    // slam the pitch is 0.55, so a point 17.5 above the hips swings about 9 forward, on top of the
    // shift of 4 that the whole body makes.
    auto body = [&](float ahead, float high, float out) {
        float pitch = -rise * 0.18f + slam * 0.55f, z = high - 12;
        return s.at(ahead * std::cos(pitch) + z * std::sin(pitch) + slam * 4,
                    12 + z * std::cos(pitch) - ahead * std::sin(pitch) + k.breath * 0.8f - slam * 4,
                    out + sway * 0.9f);
    };
    for (float side : {-1.0f, 1.0f}) {
        Footfall fall = k.gait < 0 ? Footfall{} : footfall(k.gait + (side > 0 ? 0 : 0.5f), 5.5f, 3.5f);
        // The foot ignores pitch and sway, while the hip takes them, so the leg slants and the
        // sole keeps its place.
        Vec3 foot = s.at(fall.ahead - 1, fall.high, side * 6.0f), hip = body(-1, 12, side * 5.2f);
        m.part();
        m.block(lerp(hip, foot, 0.35f), {3.6f, 3.6f, 4.2f}, unit(hip - foot), s.aside, 1.4f, slate);
        m.part();
        m.block(foot + up * 2.6f + s.forward * 0.6f, {4.2f, 4.8f, 2.8f}, up, turned(s.aside, up, side * 0.2f),
                1.2f, stone);
    }
    const Vec3 high = unit(body(0, 13, 0) - body(0, 12, 0)), forward = unit(body(1, 12, 0) - body(0, 12, 0));
    m.part();
    m.block(body(0, 14.5f, 0), {6.2f, 4.8f, 4}, high, s.aside, 1.6f, slate);
    m.part();
    m.block(body(0.5f, 23, 0), {10.2f, 7.2f, 6.8f}, unit(high + forward * 0.12f), s.aside, 2.4f, stone, 1);
    m.block(body(-2.5f, 28.5f, 2), {7.0f, 5.2f, 3.6f}, unit(high + s.aside * 0.2f), s.aside, 1.8f, stone, 1);

    for (float side : {-1.0f, 1.0f}) {  // shoulder, forearm, fist
        Vec3 shoulder = body(0, 26.5f, side * 12.5f);
        // The sign of the side makes the arms swing against each other, and standing still stops
        // them.
        float swing = k.gait < 0 ? 0 : -side * sway * 3.5f;
        // Raised fully, the fists are near 38.5 high and closer together; in a full slam they come
        // down to about 3, reach 16.5 ahead and close to 6.5 from the middle.
        Vec3 fist =
            s.at(2.5f + rise * 2 + slam * 14 + swing, 6.5f + rise * 32 - slam * 3.5f + k.breath * 0.5f,
                 side * (14.5f - rise * 5 - slam * 8));
        // The last argument makes the elbow bend outwards and a little back, away from the chest.
        Vec3 elbow = knee(shoulder, fist, 10, s.aside * (side * 0.8f) - s.forward * 0.5f);
        m.part();
        m.block(shoulder + up * 0.5f, {5.4f, 5.2f, 5.0f}, unit(high + s.aside * (side * 0.35f)), s.aside,
                2.0f, stone);
        m.part();
        m.limb(lerp(shoulder, elbow, 0.4f), elbow, 2.8f, 2.6f, slate);
        m.part();
        m.block(lerp(elbow, fist, 0.45f), {3.9f, 3.9f, 5.4f}, unit(elbow - fist), s.aside, 1.5f, stone);
        m.part();
        m.block(fist, {4.9f, 4.9f, 4.3f}, unit(elbow - fist + up), s.aside, 1.6f, slate);
    }

    const Vec3 head = body(6.0f, 29.5f - slam * 2, 0);  // sunk between the shoulders
    m.part();
    m.block(head, {4.4f, 4.0f, 4.0f}, unit(high + forward * 0.15f), s.aside, 1.3f, stone);
    m.block(head + forward * 3.2f + high * 1.6f, {4.2f, 1.6f, 1.0f}, high, s.aside, 0.5f, slate);
    // Past half of a raise or slam, a push below -3 or above 6, the upper row is as bright as the
    // lower one. Otherwise its corners keep the duller rune colour.
    const std::string lid = rise + slam > 0.5f ? "111" : "010";
    for (float side : {-1.0f, 1.0f})
        m.stamp(head + forward * 4.6f - high * 0.6f + s.aside * (side * 2.0f), {lid, "111"},
                {kind.rune, kind.brightest}, true, 3);
    // The digits count into the three colours after the pattern, from the rune's own at 0 to the
    // brightest at 2 in its core.
    m.stamp(body(8.0f, 21.5f, 0),
            {"0..1...", ".0.1..0", "..121.0", ".12221.", "..121..", ".0.1...", "0..1...", "...0..."},
            {kind.rune, kind.bright, kind.brightest}, true, 0.8f);

    const Torso torso{body, high, s, k.phase, rise};
    // There is no default, so a new kind of growth needs a case here or the golem stays bare.
    switch (kind.grown) {
        case Golem::Grown::grass: turf(m, kind, torso); break;
        case Golem::Grown::crystal: crystals(m, kind, torso); break;
        case Golem::Grown::chimney: chimney(m, kind, torso); break;
    }
    return m;
}

}
