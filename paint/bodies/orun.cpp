#include "paint/bodies/beasts.hpp"
#include "paint/bodies/clays.hpp"
#include "paint/bodies/motion.hpp"
#include "paint/bodies/strike.hpp"
#include "paint/toolbox/noise.hpp"

// The bellwether: a ram as tall as a house, with a large bell.
namespace qf::paint {

namespace {

// The moves of his dance.
const std::array<Strike<Motion>, 5> steps{{
    {"toll",
     {.pitch = -0.62f, .push = -2, .head = 0.7f, .jaw = 0.6f},
     {.pitch = 0.20f, .push = 3, .crouch = 4, .head = -0.5f, .jaw = 1}},
    {"pools",
     {.pitch = 0.30f, .push = -1, .crouch = 3, .head = -0.7f},
     {.pitch = -0.12f, .push = 2, .head = 0.6f, .jaw = 1}},
    {"leap",
     {.pitch = 0.10f, .push = -6.5f, .crouch = 7.5f, .head = -0.2f},
     {.pitch = 0.16f, .push = 11, .crouch = 3, .head = -0.5f, .jaw = 0.5f}},
    {"sweep",
     {.pitch = 0.18f, .push = -6, .crouch = 1.5f, .head = -0.9f, .jaw = 0.3f},
     {.pitch = -0.24f, .push = 9, .head = 0.9f, .jaw = 0.8f}},
    {"ward",
     {.pitch = 0.36f, .crouch = 4.5f, .head = -0.45f},
     {.pitch = -0.70f, .push = 2, .crouch = -1, .head = 0.3f, .jaw = 1}},
}};

}

ClayModel orun(const Moment& moment) {
    using namespace clays;
    static const Clay fleece{.ramp = {0x1e1a3a, 0x3a3a5c, 0x66707c, 0x9ca49a, 0xd2d2b4, 0xfaf6dc},
                             .grain = 0.34f,
                             .grain_size = {0.42f, 0.42f, 0.42f},
                             .top = &moss,
                             .top_from = 0.80f,
                             .lift = 0.05f},
        face{.ramp = {0x14102a, 0x221a3c, 0x3a2e50, 0x584860, 0x86707a, 0xbca49c}},
        bronze{.ramp = ramps::gold, .gloss = 0.35f, .lift = 0.04f}, chime{.ramp = ramps::rune, .glow = 0.95f};
    Moment asked = moment;
    if (moment.is("lunge")) asked.clip = "windup";
    if (moment.is("hit")) asked = {"attack", 0, 0.55f + 0.2f * moment.at};
    const bool dances = asked.clip.find('_') != asked.clip.npos;
    Motion k = dances ? strike_at(steps, asked) : motion(asked);
    const float fallen = moment.is("death") ? smooth(0, 1, moment.at) : 0;
    if (moment.is("death")) k = {.head = 0.3f * (1 - fallen), .jaw = 1 - fallen};
    const Stance s(0.50f);
    ClayModel m;
    auto body = [&](float x, float z, float y) {
        float ahead = x + 13, high = z - 17;
        return s.at(-13 + ahead * std::cos(k.pitch) + high * std::sin(k.pitch) + k.push * 1.6f,
                    17 + high * std::cos(k.pitch) - ahead * std::sin(k.pitch) - k.crouch * 1.8f +
                        k.breath * 0.7f - 12 * fallen,
                    y);
    };
    const Vec3 high = unit(body(0, 1, 0) - body(0, 0, 0)), forward = unit(body(1, 0, 0) - body(0, 0, 0));
    const float ahead[4] = {13, 13, -15, -15}, out[4] = {7, -7, 7, -7}, beat[4] = {0, 0.5f, 0.55f, 0.05f};
    for (int i = 0; i < 4; ++i) {
        bool fore = i < 2;
        Footfall fall = k.gait < 0 ? Footfall{} : footfall(k.gait + beat[i], 7.5f, 5.5f);
        float scrape = i == 0 && k.push < -2 ? std::sin(k.phase * 2) : 0;
        Vec3 foot = s.at(ahead[i] + fall.ahead + k.push * 0.6f + (k.push > 5 ? (fore ? 9.0f : -6.0f) : 0) +
                             scrape * 4 + (fallen > 0 ? (fore ? 7.0f : -6.0f) * fallen : 0),
                         fall.high + std::max(scrape, 0.0f) * 4 + (k.push > 8 && fore ? 6.0f : 0), out[i]);
        if (fore)  // he rears
            foot = lerp(foot, body(27, 15 - 0.3f * out[i], out[i]), smooth(0.25f, 0.5f, -k.pitch));
        leg(m, s, body(ahead[i], 18, out[i]), foot, {fore ? 3.0f : 3.4f, 9.5f, fore ? -1.0f : 1.0f, 0}, face,
            hoof);
    }
    m.part();
    m.egg(body(6, 27, 0), {12, 13.5f, 12.5f + k.breath * 0.3f}, high, s.aside, fleece);
    m.egg(body(-10, 24, 0), {11.5f, 12.5f, 10.5f}, high, s.aside, fleece, 6);
    for (int i = 0; i < 26; ++i) {  // locks of wool, heavy with rain
        auto n = static_cast<float>(i);
        float x = 15 - n * 1.25f, side = random3(i, 4, 2), sag = 5 + 4 * random3(i, 1, 7);
        Vec3 root = body(x, 20 + 3 * side, 9.5f + 1.5f * side);
        m.limb(root, root - high * sag - forward * (1 + k.tail), 3.0f, 0.7f, fleece, 1.6f);
    }
    m.limb(body(-21, 27, 0), body(-25, 22 + k.tail, k.tail), 2.6f, 1.0f, fleece, 2);

    const float nod = k.head * 0.8f - 0.35f - 0.4f * fallen;
    const Vec3 look = turned(forward, s.aside, nod), crown = turned(high, s.aside, nod),
               neck = body(17, 31, 0);
    auto h = [&](float x, float z, float y) { return neck + look * x + crown * z + s.aside * y; };
    m.part();
    m.limb(body(10, 28, 0), h(4, 1, 0), 9.5f, 6.5f, fleece, 4);
    m.part();
    m.egg(h(7, 1.5f, 0), {5.2f, 6.5f, 5.8f}, crown, s.aside, face);
    m.limb(h(9, 0, 0), h(16.5f, -3.5f, 0), 4.6f, 3.0f, face, 2.5f);
    m.limb(h(9, -3.6f, 0), h(15, -5.6f - 2 * k.jaw, 0), 2.6f, 1.8f, face, 1);
    m.part();
    for (int i = 0; i < 5; ++i)
        m.ball(h(4.5f + static_cast<float>(i % 2), 6.0f, (static_cast<float>(i) - 2) * 2.2f), 2.8f, fleece,
               1.5f);
    for (float side : {-1.0f, 1.0f}) {  // horns that curl all the way round
        m.part();
        auto curl = [&](float t) {
            float around = 0.9f + t * 5.6f, radius = 9.5f - 4.6f * t;
            return h(2.5f, 3.0f, side * (5.5f + 7.5f * t)) + look * (std::cos(around) * radius) +
                   crown * (std::sin(around) * radius);
        };
        tube(m, 14, curl, [](float t) { return qf::lerp(3.6f, 0.5f, t); }, ivory, 0.5f);
        m.part();
        m.limb(h(5, 2.0f, side * 5.0f), h(3, -1.0f, side * 9.5f), 1.8f, 0.6f, face);
    }
    m.stamp(h(10.0f, 2.2f, 4.6f), {"111.", "1221", ".11."},
            {Color(0), fallen > 0.5f ? Color(0x3a2e50) : Color(0x5ce0c4),
             fallen > 0.5f ? Color(0x3a2e50) : Color(0xf0fff4)},
            fallen <= 0.5f, 4);

    // The bell swings behind every move.
    const float ring = std::sin(k.phase * 2) * (k.gait >= 0 ? 0.35f : 0.12f) + k.push * 0.05f;
    const Vec3 hook = body(17, 19, 0), hang = unit(-up - s.forward * ring), bell = hook + hang * 7.0f;
    m.part();
    for (int i = 0; i < 9; ++i) {  // its chain
        float t = static_cast<float>(i) / 8 * pi;
        m.ball(lerp(body(12, 35, 0), hook, std::sin(t / 2)) + s.aside * (std::cos(t) * 10.5f), 1.5f, iron);
    }
    m.part();
    m.ball(bell - hang * 5.4f, 1.6f, bronze);
    lathe(
        m, bell - hang * 4.5f, bell + hang * 5.5f,
        [](float t) { return 2.6f + 3.2f * std::sqrt(t) + 2.2f * t * t * t * t; }, bronze);
    m.part();
    m.ball(bell + hang * 7.0f - s.forward * (ring * 3), 2.1f, chime);
    m.stamp(bell + near * 5.0f, {".1.", "121", ".1."}, {Color(0), Color(0x5ce0c4), Color(0xf0fff4)}, true, 6);
    return m;
}

}
