/*
 * Poses a four-legged beast for one moment, in the colours and coat of its species. The trunk,
 * tail, neck, coat and spots go through one body() mapping, so pitch, push, crouch and breath
 * carry them along together. The feet are set in the stance instead and joined to the body by the
 * legs, so the trunk can rock above them. The head has a frame of its own, built from the trunk's
 * axes and then nodded.
 */
#include "paint/bodies/beasts.hpp"
#include "paint/bodies/clays.hpp"
#include "paint/bodies/motion.hpp"

// A lean hunting beast: high shoulders, a low long head, and a glowing tail tip that players see first.
namespace qf::paint {

namespace {

struct Stalker {
    Clay hide, dark_hide, lit;
    Color spot, bright;
    // Decides the tail tip and what grows on the neck and back. Spines and fire share one loop,
    // while the ruff has a branch with horns.
    enum class Coat { spines, ruff, fire } coat;
};

Clay sleek(Ramp ramp) { return {.ramp = ramp, .grain = 0.14f, .grain_size = {0.5f, 0.5f, 0.5f}}; }

// A glowing one of the fen; one of the hills, with horns and a ruff like dry grass; one of the ash, with a
// burning mane.
const std::array<Stalker, 3> stalkers{{
    {sleek({0x0d0a24, 0x1b1744, 0x2e2a68, 0x494494, 0x7672be, 0xc4c0ec}),
     sleek({0x0b091e, 0x151236, 0x242154, 0x393577, 0x5d589e, 0x9a96cc}), clays::gloam, Color(0x8a54e6),
     Color(0xe2c4ff), Stalker::Coat::spines},
    {sleek({0x24182e, 0x523a40, 0x8a684c, 0xc09c62, 0xe8d08c, 0xfff6cc}),
     sleek({0x1c1228, 0x3c2838, 0x664844, 0x926c50, 0xbc986a, 0xe4cc98}), clays::ivory, Color(0x6a4a44),
     Color(0x8a684c), Stalker::Coat::ruff},
    {sleek({0x0e0a1a, 0x1e1828, 0x342a38, 0x52444c, 0x80706c, 0xc0aca0}),
     sleek({0x0a0816, 0x161220, 0x28202c, 0x3e343c, 0x60545a, 0x948684}), clays::flame, Color(0xe0503a),
     Color(0xffc860), Stalker::Coat::fire},
}};

}

ClayModel gloamfen_stalker(const Moment& moment) {
    using clays::ivory, clays::bristle;
    const Stalker& kind = stalkers[moment.species];
    const Clay &hide = kind.hide, &dark_hide = kind.dark_hide, &gloam = kind.lit;
    const Motion k = motion(moment);
    const Stance s(0.42f);
    ClayModel m;
    // Turns a point about a pivot 8 behind the middle and 12 high, near the hips, before shifting
    // it. A positive pitch lowers the front: at 0.1 the fore legs' attachment at 8.5 sinks by
    // about 1.65, while the hind one hardly moves.
    auto body = [&](float ahead, float high, float out) {
        float x = ahead + 8, z = high - 12;
        return s.at(-8 + x * std::cos(k.pitch) + z * std::sin(k.pitch) + k.push * 1.2f,
                    12 + z * std::cos(k.pitch) - x * std::sin(k.pitch) - k.crouch * 1.3f + k.breath * 0.35f,
                    out);
    };
    // Subtracting two mapped points cancels the shifts and leaves the tilted axes.
    const Vec3 high = unit(body(0, 1, 0) - body(0, 0, 0)), forward = unit(body(1, 0, 0) - body(0, 0, 0));
    // The order is fore, fore, hind, hind, with the positive side first in each pair. The beats
    // within a pair lie half a step apart, and the hind pair follows the fore pair by 0.12.
    const float ahead[4] = {8.5f, 8.5f, -9, -9}, out[4] = {3.2f, -3.2f, 3.0f, -3.0f},
                beat[4] = {0, 0.5f, 0.62f, 0.12f};
    const float rest[4] = {1.5f, 0, -1.5f, 0};
    for (int i = 0; i < 4; ++i) {
        bool fore = i < 2, leap = k.leaps();
        // A negative gait means that it is not walking; the feet then stay down, with the
        // positive-side pair set 1.5 apart from its usual place.
        Footfall fall = k.gait < 0 ? Footfall{rest[i], 0} : footfall(k.gait + beat[i], 6.5f, 4);
        // In a leap the feet take the same 1.2 of the push as the body and stretch apart, fore
        // ones ahead and hind ones behind. Otherwise they take only 0.3, so the body lunges over
        // them.
        Vec3 foot =
            s.at(ahead[i] + fall.ahead + k.push * (leap ? 1.2f : 0.3f) + (leap ? (fore ? 7.0f : -8.0f) : 0),
                 fall.high + (leap ? (fore ? 6.0f : 2.5f) : 0), out[i] + 0.3f);
        leg(m, s, body(ahead[i], 13.5f, out[i]), foot,
            {fore ? 1.7f : 2.1f, fore ? 6.2f : 5.9f, fore ? -1.0f : 1.0f, fore ? 1.5f : 4.2f},
            i % 2 ? dark_hide : hide, dark_hide);
    }

    m.part();
    m.egg(body(5.0f, 15.5f, 0), {4.4f, 6.2f, 6.0f}, high, s.aside, hide);
    // Shoulder blades above the back.
    m.egg(body(6.0f, 19.6f, 0), {3.4f, 3.6f, 3.0f}, high, s.aside, hide, 2.5f);
    m.limb(body(3, 16.5f, 0), body(-6, 17.2f, 0), 3.7f, 2.7f, hide, 4);
    m.egg(body(-8.5f, 16.0f, 0), {3.8f, 4.8f, 4.4f}, high, s.aside, hide, 4);
    const float coil = k.draw();  // the tail stands up before it leaps
    Vec3 tail = body(-12, 17.5f, 0);
    // A link begins where the last one ended, and its starting thickness matches too. Without the
    // coil the links sink at first (-1.58 for the first) and climb from the fourth on (2.76 for
    // the last), which curls the tip upward.
    for (int j = 1; j <= 8; ++j) {
        auto n = static_cast<float>(j);
        Vec3 next = tail + s.at(-2.7f, -2.2f + n * 0.62f + 1.6f * coil + k.tail * 0.8f * std::sin(n * 0.8f),
                                0.8f * std::sin(n * 0.8f + k.tail));
        m.limb(tail, next, 1.7f - n * 0.15f, 1.55f - n * 0.15f, hide, 0.8f);
        tail = next;
    }
    m.part();
    // After the loop tail holds the tip, so the tuft or light has to come here.
    if (kind.coat == Stalker::Coat::ruff)
        m.egg(tail + s.at(-0.8f, 0.8f, 0), {1.8f, 1.8f, 3.2f}, up, s.aside, bristle);
    else
        m.egg(tail + s.at(-0.6f, 0.5f, 0), {0.9f, 1.9f, 0.9f}, up, s.aside, gloam);

    // Both axes turn by the same angle about the same side, so they stay square to each other, and
    // the nod adds to the pitch of the trunk.
    const Vec3 look = turned(forward, s.aside, 0.02f + k.head * 0.7f),
               crown = turned(high, s.aside, 0.02f + k.head * 0.7f);
    const Vec3 skull = body(9, 18, 0) + forward * 6.5f + high * (0.8f - k.crouch * 0.5f + k.head * 2);
    auto head = [&](float x, float z, float y) { return skull + look * x + crown * z + s.aside * y; };
    m.part();
    m.limb(body(6.5f, 17.5f, 0), head(-1, 0, 0), 4.0f, 2.9f, hide, 2);
    m.egg(head(1, 0.2f, 0), {3.4f, 3.8f, 2.9f}, crown, s.aside, hide, 2);
    m.limb(head(3, 0.1f, 0), head(8.6f, -0.9f, 0), 2.2f, 1.35f, hide, 1.8f);
    m.part();
    // Only the front end drops with the jaw, by up to 2.8 for a value of 1; the hinge stays where
    // it is.
    m.limb(head(0.5f, -1.8f, 0), head(7.4f, -2.7f - k.jaw * 2.8f, 0), 1.9f, 0.9f, dark_hide, 1);
    m.part();
    for (int i = 0; i < 3; ++i) {
        auto n = static_cast<float>(i);
        // The teeth hang from the skull and not from the jaw, and get shorter towards the back:
        // 2.2 high for the first, 1.4 for the third.
        m.limb(head(8.4f - n * 1.7f, -1.2f, 1.1f), head(8.2f - n * 1.7f, -3.4f + n * 0.4f, 1.3f), 0.5f, 0.12f,
               ivory);
    }
    for (float side : {-1.0f, 1.0f}) {  // ears
        m.part();
        m.limb(head(-0.6f, 2.0f, side * 2.2f), head(-7.5f, 4.2f - k.jaw, side * 4.2f), 1.3f, 0.2f, dark_hide);
    }
    m.stamp(head(3.4f, 0.9f, 2.6f), {"12..", ".221"}, {Color(0), Color(0xc07cff), Color(0xfff0ff)}, true, 3);

    m.part();
    if (kind.coat == Stalker::Coat::ruff) {
        for (float side : {-1.0f, 1.0f}) {
            m.limb(head(1.5f, 2.2f, side * 1.5f), head(-1.5f, 7.0f, side * 3.2f), 1.0f, 0.8f, ivory, 0.3f);
            m.limb(head(-1.5f, 7.0f, side * 3.2f), head(2.0f, 10.0f, side * 3.6f), 0.8f, 0.15f, ivory, 0.3f);
        }
        m.part();
        for (int i = 0; i < 26; ++i) {  // two rings of hair about its neck
            // Whole-number division gives row 0 for the first 13 tufts and row 1 for the rest. The
            // second ring sits 4.5 further back and starts 1 further out.
            const float angle = static_cast<float>(i) * tau / 13, row = static_cast<float>(i / 13);
            const Vec3 out = high * std::cos(angle) + s.aside * std::sin(angle),
                       root = body(9.0f - row * 4.5f, 18.0f, 0) + out * (2.8f + row);
            m.limb(root, root + out * (3.8f + row + k.jaw) - forward * (3.5f + 0.5f * k.breath), 1.9f, 0.3f,
                   bristle, 0.7f);
        }
    } else {
        for (int i = 0; i < 11; ++i) {  // spines swept back from neck to hip, or flames
            const auto n = static_cast<float>(i), side = static_cast<float>(i % 2);
            // The line climbs from 20.5 to 22.3 over the first four, then falls by 0.75 a step.
            // The lower bound of 18.6 catches the last two, which would otherwise sink to 17.9 and
            // 17.15.
            const float x = 10.5f - n * 2.0f,
                        z = std::max(i < 4 ? 20.5f + n * 0.6f : 22.4f - (n - 3) * 0.75f, 18.6f);
            const bool burns = kind.coat == Stalker::Coat::fire;
            // Flames alternate between 2.1 and 1.1 times the height, so with the jaw shut the
            // front ones are about 6.7 and 3.5 tall. Plain spines keep a factor of 1.
            const float tall = ((i < 6 ? 3.2f : 2.2f) + k.jaw * 1.1f) * (burns ? 2.1f - side : 1);
            const float flicker = burns ? std::sin(k.phase * 2 + n * 2.2f) : 0;
            m.limb(body(x, z - 1.6f, side * 0.8f),
                   body(x - 4.2f + flicker, z + tall + k.breath * 0.2f, side * 1.6f - 0.4f),
                   burns ? 2.0f : 1.1f, 0.1f, burns ? gloam : dark_hide, 0.3f);
        }
    }
    // These hold ahead, high and out in the order that body() takes, not points in space. The
    // outward values are all positive, so only one flank is spotted.
    for (Vec3 spot : {Vec3(6.5f, 17, 4.4f), Vec3(3.0f, 18, 4.4f), Vec3(-0.8f, 18.2f, 3.6f),
                      Vec3(-4.4f, 18.4f, 3.4f), Vec3(-8.2f, 18.4f, 3.9f)})
        m.stamp(body(spot.x, spot.y, spot.z), {".2", "12", "1."}, {Color(0), kind.spot, kind.bright},
                kind.coat != Stalker::Coat::ruff, 3);
    return m;
}

}
