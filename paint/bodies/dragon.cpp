#include "paint/bodies/dragon.hpp"

#include "paint/bodies/clays.hpp"

namespace qf::paint {

namespace {

// Joints of a wing as seen from its shoulder: elbow, wrist, and the ends of its four fingers.
using Wing = std::array<Vec3, 6>;
struct Wings {
    Wing near_one, far_one;
};

constexpr Wings half_open{
    {{{-14, 4, 18}, {-24, 2, 47}, {-56, -4, 60}, {-66, 2, 34}, {-58, 6, 10}, {-40, 6, -4}}},
    {{{12, -10, 22}, {16, -14, 50}, {42, -18, 58}, {56, -20, 40}, {52, -20, 20}, {34, -16, 4}}}};
constexpr Wings raised{
    {{{-14, 2, 24}, {-26, 0, 58}, {-42, -2, 90}, {-72, 0, 76}, {-82, 4, 46}, {-58, 6, 12}}},
    {{{14, -10, 26}, {24, -14, 60}, {44, -18, 90}, {72, -20, 74}, {80, -20, 46}, {56, -16, 14}}}};
constexpr Wings beaten{
    {{{-18, 8, 12}, {-40, 12, 12}, {-76, 12, -2}, {-72, 18, -24}, {-50, 20, -32}, {-26, 18, -26}}},
    {{{18, -10, 14}, {42, -14, 14}, {78, -18, 2}, {74, -18, -18}, {56, -16, -28}, {34, -12, -20}}}};
constexpr Wings folded{
    {{{-20, 8, 12}, {0, 9, 28}, {-58, 8, 46}, {-68, 9, 30}, {-64, 10, 14}, {-46, 9, 2}}},
    {{{-10, -10, 16}, {10, -12, 32}, {-46, -14, 56}, {-58, -14, 42}, {-54, -14, 26}, {-38, -12, 10}}}};

Wing between_poses(const Wing& from, const Wing& to, float share) {
    Wing wing = from;
    for (std::size_t i = 0; i < wing.size(); ++i) wing[i] = lerp(from[i], to[i], share);
    return wing;
}

class DragonShape {
public:
    DragonShape(const DragonMove& move, const DragonLook& look) : k(move), l(look) {}

    ClayModel knead() {
        legs();
        trunk_and_tail();
        neck_and_chest();
        head();
        crest();
        for (float side : {1.0f, -1.0f}) wing(side);
        if (l.saddled) saddle();
        if (l.wrecked) wreck();
        if (k.flying) m.move(-body(-1, 19 * l.bulk, 0));
        m.resize(l.size);
        return std::move(m);
    }

private:
    Vec3 body(float ahead, float high, float out) const {
        float sink = 17 * k.fallen + k.crouch - k.rise + l.stoop * (1 - k.fallen);
        constexpr Vec2 hips(-17, -4);  // it rears on these
        const Vec2 along = direction_at(k.tilt), from_hips = Vec2(ahead, high) - hips;
        const Vec2 reared = hips + along * from_hips.x + Vec2(-along.y, along.x) * from_hips.y;
        return Vec3(0, -2, 36 + k.breath * 0.6f - sink) +
               s.at(reared.x + 4 * k.thrust - 3 * k.rear, reared.y, out);
    }

    // Fore near, fore far, hind near, hind far: a wide stance, since the body is wide.
    void legs() {
        constexpr std::array<Vec2, 4> stance{{{-2, 24}, {46, -6}, {-45, -6}, {13, -23}}};
        constexpr std::array<float, 4> beat{0, 0.5f, 0.55f, 0.05f};
        for (std::size_t i : {3u, 1u, 2u, 0u}) {
            const bool fore = i < 2, near_side = i % 2 == 0;
            Footfall fall = k.gait < 0 ? Footfall{} : footfall(k.gait + beat[i], 11, 9);
            float lifted = k.rise > 0 ? k.rise * 0.8f : 0;
            Vec3 foot = Vec3(stance[i] * (1 + 0.12f * k.fallen), 0) + s.forward * fall.ahead +
                        up * (fall.high + lifted);
            m.mark("paw" + std::to_string(i), foot);
            Vec3 hip = fore ? body(15, -3, near_side ? 11 : -11) : body(-17, -4, near_side ? 10 : -10);
            if (fore)  // pawing the air
                foot = lerp(foot, hip + (near_side ? s.at(20, -8, 7) : s.at(19, -5, -4)),
                            smooth(0.1f, 0.45f, k.tilt));
            if (k.flying)
                foot = hip + s.at(fore ? 4.0f : -13.0f, fore ? -17.0f : -13.0f, near_side ? 2.0f : -2.0f);
            Vec3 ankle = foot + up * 5.0f - s.forward * (fore ? 0.0f : 4.0f),
                 out = unit(foot - Vec3(hip.x, hip.y, foot.z));
            Vec3 joint = knee(
                hip, ankle, fore ? 20 : 22,
                fore ? out * 0.6f - s.forward * 0.6f + up * 0.2f : out * 0.5f + s.forward * 0.7f + up * 0.5f);
            m.part();
            m.limb(hip, joint, (fore ? 8.5f : 10) * l.bulk, 5.4f * l.bulk, *l.scales, 5);
            m.limb(joint, ankle, 5.4f * l.bulk, 3.8f, *l.scales, 3);
            m.egg(foot + up * 2.8f + s.forward * 1.5f, {5.0f, 6.0f, 3.0f}, up, s.aside, *l.scales, 3);
            m.part();
            for (float claw : {-1.0f, 0.0f, 1.0f}) {
                Vec3 root = foot + s.forward * 6.0f + s.aside * (claw * 3.4f) + up * 2.4f;
                m.limb(root, root + s.forward * 4.2f + s.aside * claw - up * 2.0f, 1.6f, 0.3f, *l.horn);
            }
        }
    }

    Vec3 tail(float t) const {
        const std::array<Vec3, 6> way{body(-20, 0, 0),     body(-30, -6, 0),
                                      Vec3(-64, -22, 13),  Vec3(-82, 6, 5),
                                      Vec3(-60, 38, 4.5f), Vec3(-30, 46, 7 + k.tail * 1.5f - 4 * k.fallen)};
        if (k.flying)
            return body(-20 - 62 * t, 4 * t * t * (3 + 2 * k.tail) - 3 * t,
                        7 * t * std::sin(k.phase - 3 * t));
        return along(way, t) + Vec3(k.tail * 1.5f * t, k.tail * 2.0f * t, 0);
    }
    float tail_girth(float t) const { return qf::lerp(10.0f * l.bulk, 1.6f, std::pow(t, 0.75f)); }

    void trunk_and_tail() {
        m.part();
        trunk = m.current_part();
        m.egg(body(10, 2, 0), {13.5f * l.bulk, 15 * l.bulk, 14 * l.bulk + k.breath * 0.5f + k.rear * 1.2f},
              up, s.aside, *l.scales);
        m.egg(body(-14, 0, 0), {11.5f * l.bulk, 15 * l.bulk, 12 * l.bulk}, up, s.aside, *l.scales, 9);
        tube(m, 18, [&](float t) { return tail(t); }, [&](float t) { return tail_girth(t); }, *l.scales, 3);
        Vec3 end = tail(1), on = unit(end - tail(0.95f));
        m.part();
        m.limb(end, end + on * 11.0f, 2.2f, 0.2f, *l.crest);
        m.limb(end, end + on * 6.0f + up * 6.0f, 1.8f, 0.2f, *l.crest);
        m.limb(end, end + on * 7.0f + near * 6.0f - up, 1.6f, 0.2f, *l.crest);
        m.part();
        for (int j = 2; j < 17; ++j) {
            float t = static_cast<float>(j) / 18;
            Vec3 root = tail(t) + up * (tail_girth(t) * 0.85f), way = unit(tail(t + 0.04f) - tail(t));
            m.limb(root, root + up * (5.5f - 2.6f * t) + way * 3.5f, 1.8f - 0.8f * t, 0.2f,
                   j % 2 ? *l.crest : *l.horn);
        }
    }

    // The neck is an S from the chest to the skull. It coils when drawn back, and straightens when thrown
    // forward.
    Vec3 neck(float t) const {
        float back = k.rear, out = k.thrust, nod = std::sin(k.phase - 0.8f);
        Vec3 root = body(18, 8, 0);
        Vec3 skull =
            root + s.at(16 - 15 * back + 30 * out + 12 * k.fallen + nod * 1.5f,
                        (30 + 7 * back - 30 * out - 24 * k.fallen) * l.neck + nod * 1.8f, 4 * k.fallen);
        Vec3 first = root + s.at(16, 8 + 6 * out * -1.0f, 0),
             second = root + s.at(-4 * back + 18 * out, (26 - 24 * out - 22 * k.fallen) * l.neck, 0);
        return lerp(lerp(root, first, t), lerp(second, skull, t), t);
    }
    static Vec3 across(Vec3 bone, Vec3 towards) { return unit(towards - bone * glm::dot(towards, bone)); }
    float neck_girth(float t) const { return qf::lerp(10.5f * l.bulk, 5.4f, t); }

    void neck_and_chest() {
        m.part();
        tube(m, 9, [&](float t) { return neck(t); }, [&](float t) { return neck_girth(t); }, *l.scales, 3);
        m.part();
        for (int j = 0; j < 12; ++j) {
            float t = static_cast<float>(j) / 11 * 0.92f;
            Vec3 on = unit(neck(t + 0.05f) - neck(t)), out = across(on, s.forward - up * 0.8f);
            m.egg(neck(t) + out * (neck_girth(t) * 0.66f),
                  {neck_girth(t) * 0.70f, neck_girth(t) * 0.60f, 2.3f}, unit(on + out * 0.35f), s.aside,
                  *l.belly);
        }
        for (int j = 0; j < 7; ++j) {
            float around = 0.05f + static_cast<float>(j) * 0.22f;
            m.egg(body(10 + 12.5f * l.bulk * std::cos(around), 2 - 12.0f * l.bulk * std::sin(around), 0),
                  {8.5f, 5, 2.6f}, unit(up * std::cos(around) + s.forward * std::sin(around)), s.aside,
                  *l.belly);
        }
    }

    void head() {
        const float nod = std::sin(k.phase - 0.8f);
        const Vec3 look(0.90f, 0.42f,
                        -0.16f - nod * 0.06f + k.rear * 0.35f - k.thrust * 0.28f + k.cry * 0.9f);
        dragon_head(m, k, l, neck(1) + up * 2.0f, unit(look));
    }

    // The crest runs down the back of the neck and over the shoulders.
    void crest() {
        m.part();
        Vec3 last_root(0), last_tip(0);
        for (int j = 0; j < 14; ++j) {
            auto n = static_cast<float>(j);
            Vec3 root, tip;
            if (j < 9) {
                float t = 0.95f - n * 0.115f;
                Vec3 on = unit(neck(t + 0.05f) - neck(t)), out = across(on, up * 0.8f - s.forward);
                root = neck(t) + out * (neck_girth(t) * 0.8f);
                tip = root + out * (10.5f + 3.0f * std::sin(n * 0.6f) - static_cast<float>(j & 1) * 4.0f) +
                      on * 6.0f;
            } else {
                root = body(4 - (n - 9) * 6.5f, 13.0f * l.bulk - (n - 9) * 0.6f, 0);
                tip = root + s.at(-7, 10.5f, 0);
            }
            float flicker = std::sin(k.phase * 2 + n * 1.7f);
            if (l.crest_kind == Crest::flames) tip += up * (3.0f + 2.0f * flicker) - s.forward * 2.0f;
            if (l.crest_kind == Crest::spikes) tip = lerp(root, tip, j % 2 ? 0.55f : 1.15f);
            m.limb(root, tip, l.crest_kind == Crest::flames ? 3.4f : 2.6f, 0.2f, *l.crest,
                   l.crest_kind == Crest::flames ? 2.0f : 0);
            if (l.crest_kind == Crest::fin && j > 0) {
                Vec3 dip = lerp(lerp(last_tip, tip, 0.5f), lerp(last_root, root, 0.5f), 0.3f);
                m.plate(last_root, last_tip, dip, 0.4f, *l.wing);
                m.plate(last_root, dip, root, 0.4f, *l.wing);
                m.plate(root, dip, tip, 0.4f, *l.wing);
            }
            last_root = root, last_tip = tip;
        }
    }

    Wing wing_pose(bool near_side) const {
        auto of = [&](const Wings& wings) { return near_side ? wings.near_one : wings.far_one; };
        if (k.flying) return of(half_open);
        const Wing open = between_poses(of(half_open), of(k.wings > 0 ? raised : beaten), std::abs(k.wings));
        return between_poses(open, of(folded), k.fold);
    }

    // An arm, four fingers, and skin that sags between them like sails.
    void wing(float side) {
        const bool near_side = side > 0;
        const Clay& skin = near_side ? *l.wing : *l.far_wing;
        const Vec3 shoulder = body(4, 8, side * 8.0f);
        const float turn = side * (0.07f * std::sin(k.phase + 0.7f) -
                                   0.42f * ((k.flying ? k.wings : 0) + l.wing_set) + 0.75f * k.fallen);
        const Wing pose = wing_pose(near_side);
        auto joint = [&](std::size_t i) { return shoulder + turned(pose[i] * l.wings, near, turn); };
        const Vec3 elbow = joint(0), wrist = joint(1);
        const std::array<Vec3, 5> tips{joint(2), joint(3), joint(4), joint(5),
                                       near_side ? body(-16, 8, 9) : body(-6, 10, -9)};
        m.part();
        for (std::size_t j = 0; j < 4; ++j) {
            Vec3 from = j == 3 ? lerp(wrist, elbow, 0.75f) : wrist;
            auto sail = [&](int r, int c) {
                float u = static_cast<float>(r) / 3, v = static_cast<float>(c) / 4, hang = std::sin(v * pi);
                Vec3 edge = lerp(lerp(tips[j], tips[j + 1], v), from, l.torn * hang);
                return lerp(from, edge, u) +
                       Vec3(0, near_side ? -7.0f : -5.0f, -2.0f) * (hang * u * (1.4f - u * 0.6f));
            };
            for (int r = 0; r < 3; ++r)
                for (int c = 0; c < 4; ++c) {
                    m.plate(sail(r, c), sail(r + 1, c), sail(r + 1, c + 1), 0.4f, skin, 0.5f);
                    if (r > 0) m.plate(sail(r, c), sail(r + 1, c + 1), sail(r, c + 1), 0.4f, skin, 0.5f);
                }
        }
        m.part();
        m.plate(wrist, tips[3], lerp(wrist, elbow, 0.75f), 0.4f, skin);
        m.part();
        const int arm = m.current_part();
        m.go_on_with(trunk);
        m.limb(shoulder, elbow, 5.6f, 3.4f, *l.scales, 6);
        m.go_on_with(arm);
        m.limb(elbow, wrist, 3.4f, 2.4f, *l.scales, 2);
        for (std::size_t j = 0; j < 4; ++j) {
            Vec3 bow = lerp(wrist, tips[j], 0.5f) + Vec3(0, 1, 2);
            m.limb(wrist, bow, 1.7f, 1.25f, *l.scales, 1);
            m.limb(bow, tips[j], 1.25f, 0.5f, *l.scales, 1);
        }
        m.part();
        m.limb(wrist, wrist + Vec3(near_side ? 3.0f : -2.0f, 2, 8), 1.7f, 0.2f, *l.horn);
    }

    // The ribs of a hull, a mast, and the rest of its sail.
    void wreck() {
        static const Clay timber{
            .ramp = ramps::bark, .grain = 0.2f, .grain_size = {0.8f, 0.8f, 0.2f}, .lift = 0.06f},
            canvas{.ramp = ramps::linen, .grain = 0.12f, .grain_size = {0.3f, 0.3f, 0.3f}};
        const float top = 13 * l.bulk;
        m.part();
        m.limb(body(16, top + 2, 0), body(-28, top - 1, 0), 2.6f, 2.2f, timber);
        for (int i = 0; i < 5; ++i) {
            const float ahead = 11.0f - 9.0f * static_cast<float>(i),
                        tall = 12.0f - 1.5f * std::abs(static_cast<float>(i) - 1.5f);
            for (float side : {-1.0f, 1.0f}) {
                const Vec3 root = body(ahead, top, 0), bend = body(ahead, top + 3, side * 13),
                           tip = body(ahead - 1, top + 3 + tall, side * 15);
                m.part();
                m.limb(root, bend, 2.0f, 1.8f, timber, 1);
                m.limb(bend, tip, 1.8f, 0.9f, timber, 1);
            }
        }
        for (float side : {-1.0f, 1.0f})
            for (float high : {5.0f, 9.0f}) {
                m.part();
                m.limb(body(14, top + high, side * 14.5f),
                       body(high > 6 ? -8.0f : -25.0f, top + high - 1, side * 14.5f), 1.7f, 1.5f, timber);
            }
        const Vec3 foot = body(-6, top, 0),
                   mast = foot + unit(body(-6, top + 10, 0) - foot + s.forward * -2.5f) * 46.0f;
        m.part();
        m.limb(foot, mast, 2.2f, 1.2f, timber);
        const Vec3 yard = lerp(foot, mast, 0.86f), along = unit(right + up * 0.14f);
        m.limb(yard - along * 17.0f, yard + along * 15.0f, 1.2f, 1.0f, timber);
        m.part();
        for (int i = 0; i < 6; ++i) {
            auto edge = [&](int at, float drop) {
                const float n = static_cast<float>(at);
                return yard + along * (-15.0f + 4.6f * n) - up * drop +
                       near * (1.5f + 1.4f * std::sin(k.phase + n) * drop / 16);
            };
            constexpr std::array<float, 7> torn{9, 19, 13, 21, 8, 15, 5};
            const auto n = static_cast<std::size_t>(i);
            m.plate(edge(i, 0), edge(i + 1, 0), edge(i, torn[n]), 0.4f, canvas, 0.4f);
            m.plate(edge(i + 1, 0), edge(i + 1, torn[n + 1]), edge(i, torn[n]), 0.4f, canvas, 0.4f);
        }
    }

    void saddle() {
        m.part();
        m.egg(body(-1, 13.5f * l.bulk, 0), {11, 9, 3.2f}, up, s.aside, clays::teal);
        m.part();
        m.egg(body(-1, 15.5f * l.bulk, 0), {7, 7, 2.6f}, up, s.aside, clays::leather);
        m.limb(body(5, 17 * l.bulk, -4), body(5, 17 * l.bulk, 4), 1.8f, 1.8f, clays::leather, 1);
        m.part();
        m.limb(body(-1, 11 * l.bulk, 13 * l.bulk), body(-1, -8 * l.bulk, 12.5f * l.bulk), 1.6f, 1.6f,
               clays::leather);
        m.ball(body(-1, 2, 15.4f * l.bulk), 2.2f, clays::gold);
    }

    const DragonMove& k;
    const DragonLook& l;
    const Stance s{0.62f};
    ClayModel m;
    int trunk = 0;
};

}

ClayModel dragon(const DragonMove& move, const DragonLook& look) { return DragonShape(move, look).knead(); }

}
