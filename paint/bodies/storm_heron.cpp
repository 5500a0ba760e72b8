#include "paint/bodies/beasts.hpp"
#include "paint/bodies/clays.hpp"
#include "paint/bodies/motion.hpp"

// The tall thin one. It stands on one leg as if it had all day, and
// opens its wings like a sail before it stabs, once and once again.
namespace qf::paint {

namespace {

struct Heron {
    Clay back, breast, quills, bill, leg, spark;
    enum class Head { crested, marabou, ibis } head;
};

Clay plumage(Ramp ramp, float lift = 0.05f) {
    return {.ramp = ramp, .grain = 0.20f, .grain_size = {0.7f, 0.7f, 0.22f}, .lift = lift};
}

// The grey one of the ridge, its crest full of sparks; a bald one that follows battles; a white one with a
// sickle.
const std::array<Heron, 3> herons{{
    {plumage({0x14163a, 0x243058, 0x3c5480, 0x6484a4, 0x9cbcc8, 0xe4f4ec}),
     plumage(ramps::belly, 0.12f),
     plumage(ramps::trousers),
     {.ramp = ramps::gold, .lift = 0.10f},
     {.ramp = ramps::braid},
     clays::bolt,
     Heron::Head::crested},
    {plumage({0x100e22, 0x1e1c38, 0x343450, 0x52546c, 0x80848c, 0xc0c4b8}),
     plumage(ramps::pelt, 0.10f),
     plumage(ramps::shade, 0.10f),
     {.ramp = ramps::ivory, .lift = 0.04f},
     {.ramp = ramps::snout},
     clays::flame,
     Heron::Head::marabou},
    {plumage({0x2c2c54, 0x58608c, 0x8c9cb4, 0xc4d4d4, 0xf0f8ec, 0xffffff}, 0.10f),
     plumage(ramps::belly, 0.16f),
     plumage(ramps::crimson, 0.08f),
     {.ramp = ramps::ember, .lift = 0.08f},
     {.ramp = ramps::crimson, .lift = 0.08f},
     clays::gloam,
     Heron::Head::ibis},
}};

// How far the neck is out, in each picture of the attack: two stabs, the second one lower.
constexpr std::array<float, 8> stabs{1.0f, 0.85f, 0.25f, 1.08f, 0.9f, 0.45f, 0.12f, 0};

}

ClayModel storm_heron(const Moment& moment) {
    const Heron& kind = herons[moment.species];
    const Motion k = motion(moment);
    const Stance s(0.42f);
    const float draw = std::max(-k.push, 0.0f) / 6.5f;
    const bool attacks = moment.is("attack");
    const float stab = attacks ? stabs[static_cast<std::size_t>(moment.frame)] : 0;
    const float step = attacks ? curve(moment.at, {1, 1, 1, 0.6f, 0}) : 0;
    const float open = attacks ? curve(moment.at, {0.75f, 0.45f, 0.35f, 0.1f, 0}) : draw;
    const float bob = k.gait < 0 ? 0.4f * k.breath : 0.9f * std::sin(2 * k.gait * tau);
    const float lean = 0.55f - 0.40f * draw - 0.35f * step;  // of the trunk, up from the level
    const Vec3 look = unit(s.forward * std::cos(lean) + up * std::sin(lean)),
               back = unit(glm::cross(look, s.aside)) * -1.0f;
    const Vec3 high = back.z < 0 ? back * -1.0f : back;
    const Vec3 trunk = s.at(-1 + 6 * step - 2.5f * draw, 27 + bob - 3 * step + 1.5f * draw, 0);
    auto body = [&](float ahead, float above, float out) {
        return trunk + look * ahead + high * above + s.aside * out;
    };
    ClayModel m;

    for (float side : {-1.0f, 1.0f}) {  // a bird's knee bends backwards
        Vec3 foot = s.at(1, 0, side * 1.8f);
        float fold = 0;
        if (k.gait >= 0) {
            Footfall fall = footfall(k.gait + (side > 0 ? 0 : 0.5f), 6.5f, 7);
            foot = s.at(1 + fall.ahead, fall.high, side * 1.8f);
            fold = fall.high / 7;
        } else if (side > 0) {  // the leg it keeps for later
            fold = attacks ? between(0.7f, 1, moment.at) : 1 - smooth(0.1f, 0.55f, draw);
            foot = s.at(lerp(Vec3(1 + 11 * step), Vec3(4), fold).x, 13.5f * fold, 1.8f);
        } else {
            foot = s.at(1 - 5 * step, 0, -1.8f);
        }
        const Vec3 hip = body(-2.5f, -3.5f, side * 2), joint = knee(hip, foot + up, 11.9f, s.forward * -1.0f);
        m.part();
        m.limb(hip, lerp(hip, joint, 0.45f), 2.7f, 1.2f, kind.back, 1);
        m.part();
        m.limb(lerp(hip, joint, 0.4f), joint, 0.95f, 0.95f, kind.leg, 0.3f);
        m.ball(joint, 1.25f, kind.leg, 0.3f);
        m.limb(joint, foot + up * 0.8f, 0.85f, 0.8f, kind.leg, 0.3f);
        const Vec3 toe = unit(s.forward * (1 - 0.6f * fold) - up * fold);
        for (float out : {-0.55f, 0.0f, 0.55f})
            m.limb(foot + up * 0.7f, foot + up * 0.6f + toe * 4.2f + s.aside * (out * 4), 0.7f, 0.35f,
                   kind.leg, 0.2f);
        m.limb(foot + up * 0.7f, foot + up * 0.6f - toe * 2.2f, 0.65f, 0.3f, kind.leg, 0.2f);
    }

    // A wing is a fan of quills that closes along the back and opens to a sail.
    auto wing = [&](float side) {
        constexpr int quills = 8;
        const Vec3 shoulder = body(4.5f, 1.5f, side * 2.8f);
        const Vec3 outwards = unit(s.aside * side * (0.25f + 0.25f * open) + high * 0.1f);
        auto tip = [&](int i) {
            const float t = static_cast<float>(i) / (quills - 1);
            const float angle = qf::lerp(-0.50f + 0.10f * t, -0.05f + (side > 0 ? 1.45f : 2.1f) * t, open) +
                                0.03f * k.tail * open;
            const float length = qf::lerp(17.0f - 3.0f * t, 17.0f + 11.0f * std::sin(0.5f + t * 1.9f), open);
            return shoulder +
                   (s.forward * -std::cos(angle) + up * std::sin(angle) +
                    outwards * ((side > 0 ? 0.35f : 0.6f) * open)) *
                       length +
                   s.aside * (side * (0.4f + open));
        };
        m.part();
        for (int i = 0; i + 1 < quills; ++i) {
            const Vec3 a = tip(i), b = tip(i + 1), notch = lerp(lerp(a, b, 0.5f), shoulder, 0.10f);
            m.plate(shoulder, lerp(shoulder, a, 0.97f), notch, 0.55f, kind.back, 0.5f);
            m.plate(shoulder, notch, lerp(shoulder, b, 0.97f), 0.55f, kind.back, 0.5f);
        }
        m.part();
        for (int i = 0; i < quills; ++i) {
            const Vec3 end = tip(i);
            m.limb(lerp(shoulder, end, 0.58f), end, 1.3f, 0.5f, kind.quills, 0.3f);
        }
        m.part();
        m.limb(shoulder, lerp(shoulder, tip(quills - 1), 0.7f), 2.2f, 1.2f, kind.back, 0.8f);
        m.egg(shoulder - look * 2.5f, {2.0f, 3.0f, 5.0f}, look, s.aside, kind.back, 1);
        if (open > 0.6f)  // the storm sits in its wings
            for (int i = 1; i < quills; i += 2) {
                m.part();
                const Vec3 end = tip(i), at = lerp(shoulder, end, 0.62f),
                           by = s.aside * 0.9f + unit(end - shoulder);
                const Vec3 aside = unit(glm::cross(unit(end - shoulder), near)) * 1.7f;
                m.limb(at + by, lerp(at, end, 0.35f) + aside + by, 0.55f, 0.55f, kind.spark);
                m.limb(lerp(at, end, 0.35f) + aside + by, lerp(at, end, 0.6f) - aside + by, 0.55f, 0.5f,
                       kind.spark);
                m.limb(lerp(at, end, 0.6f) - aside + by, end + by, 0.5f, 0.4f, kind.spark);
            }
    };
    wing(-1);
    m.part();
    m.egg(body(0, 0, 0), {4.2f, 4.4f, 8.0f}, look, s.aside, kind.back);
    m.limb(body(-5, 0.5f, 0), body(-12, -0.2f, 0), 2.8f, 1.0f, kind.back, 2);
    m.part();
    m.egg(body(4.2f, -1.4f, 0), {3.5f, 3.4f, 4.4f}, look, s.aside, kind.breast, 1);
    for (int i = 0; i < 3; ++i)  // plumes hang from the breast
        m.limb(body(6.0f - static_cast<float>(i) * 1.6f, -3, 1.4f),
               body(4.0f - static_cast<float>(i) * 1.8f, -8.5f + static_cast<float>(i), 2), 1.1f, 0.2f,
               kind.breast, 0.5f);

    // The neck: folded at rest, drawn back before the blow, a spear in it.
    struct Way {
        Vec2 rest, drawn, out;
    };  // ahead and up from the breast
    constexpr std::array<Way, 5> ways{{{{4, 1}, {4, 1}, {4, 0}},
                                       {{8.5f, 4.5f}, {9, 5.5f}, {10, 1}},
                                       {{6, 10}, {4, 11}, {16, 0.5f}},
                                       {{5.5f, 15}, {2, 16.5f}, {21.5f, -1}},
                                       {{8.5f, 18.5f}, {5.5f, 20}, {26, -3.5f}}}};
    const float low = attacks && moment.frame >= 3 ? 4.0f : 0,
                peck = k.gait < 0 ? 0 : 1.6f * std::sin(2 * k.gait * tau + 0.8f);
    std::array<Vec3, ways.size()> neck;
    for (std::size_t i = 0; i < ways.size(); ++i) {
        const float far = static_cast<float>(i) / 4;
        const Vec2 at =
            ways[i].rest + (ways[i].drawn - ways[i].rest) * draw + (ways[i].out - ways[i].rest) * stab;
        neck[i] = trunk + s.at(at.x + peck * far, at.y + (0.5f * k.breath - low * stab) * far, 0);
    }
    m.part();
    const bool bald = kind.head == Heron::Head::marabou;
    tube(
        m, 12, [&](float t) { return along(neck, t); },
        [&](float t) { return qf::lerp(2.9f, bald ? 1.4f : 1.55f, std::sqrt(t)); },
        bald ? kind.leg : kind.breast, 1);
    const float nod = -0.12f - 0.22f * stab + 0.16f * draw;
    const Vec3 aim = unit(s.forward * std::cos(nod) + up * std::sin(nod) + s.aside * 0.12f),
               crown = unit(glm::cross(s.aside, aim)) * (glm::cross(s.aside, aim).z < 0 ? -1.0f : 1.0f);
    auto head = [&](float ahead, float above, float out) {
        return neck.back() + aim * ahead + crown * above + s.aside * out;
    };
    m.part();
    m.egg(head(1.2f, 0.4f, 0), {2.3f, 2.5f, 3.4f}, aim, s.aside, bald ? kind.leg : kind.breast);
    const float gape = 0.10f + 0.35f * k.jaw * (attacks ? 0 : 1);
    m.part();
    if (kind.head == Heron::Head::ibis) {
        m.limb(head(3, 0.2f, 0), head(9, -0.6f, 0), 1.4f, 1.1f, kind.bill, 0.5f);
        m.limb(head(9, -0.6f, 0), head(15, -4.6f, 0), 1.1f, 0.35f, kind.bill, 0.5f);
    } else {
        const float thick = bald ? 1.5f : 1;
        m.limb(head(3, 0.5f, 0), head(15.5f, 0.2f + gape, 0), 1.35f * thick, 0.35f, kind.bill);
        m.part();
        m.limb(head(3, -0.7f, 0), head(14, -0.8f - 6 * gape, 0), 1.15f * thick, 0.3f, kind.bill);
    }
    const Clay& crest = draw + stab > 0.3f ? kind.spark : kind.quills;
    m.part();
    if (kind.head == Heron::Head::crested)
        for (float i : {0.0f, 1.0f, 2.0f}) {
            const float stand = 1.5f + 5.5f * draw;
            m.limb(head(0.5f, 2.2f, 0.4f),
                   head(-7.5f + i * 2.2f * (0.4f + draw), 2.2f + stand * (0.6f + 0.35f * i), 0.6f), 1.0f,
                   0.3f, crest, 0.4f);
        }
    if (bald) {  // a bag under its throat, and what is left of its hair
        m.egg(neck[2] + s.at(2.4f, -1, 0), {1.7f, 1.7f, 3.4f + 0.8f * draw}, up, s.aside, kind.leg, 0.8f);
        m.part();
        m.egg(lerp(neck[0], neck[1], 0.5f), {4.0f, 3.8f, 2.2f}, unit(neck[1] - neck[0]), s.aside, kind.breast,
              0.5f);
    }
    if (kind.head == Heron::Head::ibis)
        for (float i : {0.0f, 1.0f, 2.0f})
            m.limb(head(-0.5f, 1.5f, 0), head(-3.5f - i * 2.0f, -4.5f + i * 2.6f + 6 * draw, 0.8f), 0.9f,
                   0.25f, crest, 0.4f);
    m.stamp(head(2.0f, 0.9f, 2.0f), {"01"}, {Color(0x1a1030), kind.spark.ramp[4]}, true, 3);
    wing(1);
    return m;
}

}
