#include "paint/bodies/beasts.hpp"
#include "paint/bodies/clays.hpp"
#include "paint/bodies/motion.hpp"

// It carries the stern of a ship, with its lamps, and walks sideways behind one claw that is as large as
// itself.
namespace qf::paint {

namespace {

struct Crab {
    Clay shell, pale;               // of the crab itself, above and below
    Clay planks, old_planks, trim;  // of the wreck on its back
    Clay lamp;
    enum class Deck { lantern, mast, reef } deck;
};

Clay chitin(Ramp ramp) {
    return {.ramp = ramp, .gloss = 0.14f, .grain = 0.16f, .grain_size = {0.5f, 0.5f, 0.5f}, .lift = 0.10f};
}
Clay timber(Ramp ramp, const Clay* top = nullptr) {
    return {.ramp = ramp,
            .grain = 0.24f,
            .grain_size = {0.16f, 0.6f, 0.9f},
            .top = top,
            .top_from = 0.7f,
            .lift = 0.05f};
}
const Clay ghost_light{.ramp = ramps::venom, .glow = 0.95f};
const Clay sailcloth{
    .ramp = ramps::crimson, .grain = 0.34f, .grain_size = {0.3f, 0.3f, 0.12f}, .lift = 0.06f};
const Clay salt_crust{.ramp = ramps::belly, .lift = 0.12f};
const Clay coral{.ramp = {0x2a1236, 0x6a2450, 0xb43c5c, 0xec6c64, 0xffa880, 0xffe0b4}, .lift = 0.08f};

// A merchantman with its lantern lit; a raider with its sail set; a hull that became a reef.
const std::array<Crab, 3> crabs{{
    {chitin({0x2a1030, 0x5c1c3a, 0x9c3438, 0xd8603c, 0xf89c58, 0xffdc9c}), chitin(ramps::linen),
     timber(ramps::wood, &salt_crust), timber(ramps::bristle), clays::gold, clays::flame,
     Crab::Deck::lantern},
    {chitin({0x10122e, 0x1e2c54, 0x30507c, 0x4c80a0, 0x88bcc0, 0xdcf4e0}), chitin(ramps::belly),
     timber(ramps::trousers), timber(ramps::night), clays::crimson, ghost_light, Crab::Deck::mast},
    {chitin({0x1c1038, 0x3a2060, 0x683c88, 0xa064a4, 0xd89cbc, 0xffdcdc}), chitin(ramps::rose),
     timber({0x12202e, 0x1e3a40, 0x305a52, 0x4e8068, 0x86ac84, 0xd0dcac}, &clays::moss),
     timber(ramps::dark_teal), coral, clays::bolt, Crab::Deck::reef},
}};

class WreckCrab {
public:
    explicit WreckCrab(const Moment& moment)
        : kind_(crabs[moment.species]),
          k_(motion(moment)),
          draw_(k_.draw()),
          strike_(k_.strike()),
          rock_(k_.gait < 0 ? 0 : std::sin(k_.gait * 2 * tau)),
          roll_(0.06f * rock_ - 0.20f * draw_ + 0.16f * strike_),
          high_(unit(body(0, 1, 0) - body(0, 0, 0))),
          across_(unit(body(1, 0, 0) - body(0, 0, 0))) {}

    ClayModel made() {
        legs();
        stern();
        deck();
        face();
        claws();
        m_.resize(0.82f);
        return std::move(m_);
    }

private:
    // A point of the body, which rocks as it walks, leans away from its target and falls upon them.
    Vec3 body(float ahead, float high, float out) const {
        const float z = high - 8;
        return s_.at(ahead * std::cos(roll_) + z * std::sin(roll_) + 4.5f * strike_ - 3.5f * draw_,
                     10.5f + z * std::cos(roll_) - ahead * std::sin(roll_) + 0.5f * k_.breath +
                         0.8f * std::abs(rock_) - 2 * draw_,
                     out);
    }

    void legs() {
        for (int pair = 0; pair < 3; ++pair)
            for (float side : {-1.0f, 1.0f}) {  // the legs of one side move one after the other
                const auto n = static_cast<float>(pair);
                const Footfall fall =
                    k_.gait < 0 ? Footfall{} : footfall(k_.gait + n * 0.36f + (side > 0 ? 0 : 0.5f), 6, 4.5f);
                const Vec3 hip = body(side * 8.5f, 8.5f, 5 - n * 4.5f),
                           foot = s_.at(side * (20.5f - 1.5f * std::abs(n - 1)) + fall.ahead + 2 * strike_,
                                        fall.high, 10.5f - n * 9),
                           joint = knee(hip, foot, 10, up + s_.forward * (side * 0.5f));
                m_.part();
                m_.limb(hip, joint, 2.3f, 1.9f, kind_.shell, 1);
                m_.limb(joint, foot + up * 0.5f, 1.9f, 0.45f, kind_.shell, 0.8f);
                m_.limb(lerp(joint, foot, 0.65f), foot + up * 0.4f, 1.1f, 0.4f, kind_.pale, 0.6f);
            }
    }

    void stern() {  // planks from the keel up, each wider than the one below it
        constexpr std::array<float, 6> width{8.0f, 10.8f, 12.6f, 13.6f, 14.2f, 14.4f};
        for (std::size_t i = 0; i < width.size(); ++i) {
            const auto n = static_cast<float>(i);
            m_.part();
            m_.block(body(middle, 12.0f + n * 3, -4), {width[i] - 0.8f, 7.5f, 1.9f}, high_, across_, 1,
                     kind_.old_planks);
            m_.part();
            m_.block(body(middle, 11.5f + n * 3, 4.2f - 0.35f * n), {width[i], 1.4f, 1.65f}, high_, across_,
                     0.7f, kind_.planks);
        }
        auto rail = [&](float t) { return body(middle + 16 * t, 29.5f + 2.8f * (1 - t * t), 3.4f); };
        m_.part();
        tube(m_, 8, [&](float t) { return rail(2 * t - 1); }, [](float) { return 1.35f; }, kind_.trim, 0.5f);
        for (float side : {-1.0f, 1.0f}) {
            const Vec3 bend = body(middle + side * 12.8f, 19, 5);
            m_.limb(rail(side), bend, 1.5f, 1, kind_.trim, 0.6f);
            m_.limb(bend, body(middle + side * 8.2f, 10.5f, 6), 1, 0.7f, kind_.trim, 0.6f);
        }
        for (float x : {-6.5f, 0.0f, 6.5f}) {  // lit windows
            m_.part();
            m_.block(body(middle + x, 23, 4.4f), {2.6f, 1.2f, 3}, high_, across_, 0.6f, kind_.trim);
            m_.part();
            m_.block(body(middle + x, 22.8f, 5.5f), {1.55f, 0.6f, 2}, high_, across_, 0.3f, kind_.lamp);
        }
        m_.part();  // the hull is broken off behind it
        for (int i = 0; i < 8; ++i) {
            const float n = static_cast<float>(i / 2), side = i % 2 ? 1.0f : -1.0f;
            m_.limb(body(middle + side * 13, 25, -n * 3.6f),
                    body(middle + side * (12 - n), 32.5f - 2 * static_cast<float>((i / 2 + i % 2) % 3),
                         -1 - n * 3.8f),
                    1.1f, 0.6f, kind_.old_planks, 0.4f);
        }
    }

    void deck() {
        switch (kind_.deck) {
            case Crab::Deck::lantern: return lantern();
            case Crab::Deck::mast: return mast();
            case Crab::Deck::reef: return reef();
        }
    }

    void lantern() {
        const Vec3 foot = body(-13, 30, 2), top = body(-14.5f + 0.7f * k_.tail, 36, 2);
        m_.part();
        m_.limb(foot, top, 0.9f, 0.8f, clays::iron);
        m_.part();
        m_.block(top + high_ * 2.4f, {2, 2, 2.4f}, high_, across_, 0.6f, kind_.lamp);
        m_.part();
        m_.limb(top + high_ * 5.2f, top + high_ * 6.8f, 2.4f, 0.3f, kind_.trim);
    }

    void mast() {
        const Vec3 foot = body(-4, 27, -4), top = body(-6.5f, 46, -4), yard = body(-17, 40, -3),
                   end = body(7, 43, -3);
        m_.part();
        m_.limb(foot, top, 1.5f, 0.9f, kind_.old_planks);
        m_.limb(yard, end, 0.8f, 0.8f, kind_.old_planks, 0.3f);
        m_.part();
        const Vec3 blown = across_ * (2 + 1.2f * k_.tail + 4 * draw_ - 5 * strike_);
        constexpr std::array<float, 6> rags{6, 11, 5.5f, 9, 4.5f, 10};
        for (std::size_t i = 0; i + 1 < rags.size(); ++i) {
            const Vec3 a = lerp(yard, end, static_cast<float>(i) / 5),
                       b = lerp(yard, end, static_cast<float>(i + 1) / 5), low = a - high_ * rags[i] + blown,
                       next = b - high_ * rags[i + 1] + blown;
            m_.plate(a, b, low, 0.5f, sailcloth, 0.4f);
            m_.plate(b, low, next, 0.5f, sailcloth, 0.4f);
        }
    }

    void reef() {
        constexpr std::array<float, 6> tall{4, 7.5f, 3, 5.5f, 2.5f, 5};
        for (std::size_t i = 0; i < tall.size(); ++i) {
            const auto n = static_cast<float>(i);
            const Vec3 root = body(-13 + n * 4.4f, 28, -2 - static_cast<float>(i % 2) * 4),
                       fork = root + high_ * tall[i] + across_ * ((n - 2.5f) * 0.5f);
            m_.part();
            m_.limb(root, fork, 1.7f, 1.3f, coral, 0.5f);
            m_.limb(fork, fork + high_ * 4.5f + across_ * (2.6f + 0.3f * k_.tail), 1.3f, 0.9f, coral, 0.5f);
            m_.limb(fork, fork + high_ * 3.8f - across_ * (2.4f - 0.3f * k_.tail), 1.2f, 0.8f, coral, 0.5f);
        }
    }

    void face() {
        m_.part();
        m_.egg(body(0, 9.2f, 4.5f), {12, 6, 3.9f + 0.2f * k_.breath}, high_, across_, kind_.shell);
        m_.part();
        m_.egg(body(0, 7.2f, 8.2f), {7.5f, 2.6f, 2.2f}, high_, across_, kind_.pale);
        for (float side : {-1.0f, 1.0f}) {  // eyes on stalks, which follow the claw
            const Vec3 root = body(side * 3.4f + 1, 11, 9),
                       eye =
                           body(side * 4.2f + 1.5f + 0.9f * k_.tail + 2 * strike_ - draw_, 16.5f + draw_, 11);
            m_.part();
            m_.limb(root, eye, 1, 0.9f, kind_.shell);
            m_.part();
            m_.ball(eye, 1.75f, clays::ivory);
            m_.stamp(eye + near * 1.4f + s_.forward * 0.6f, {"00", "00"}, {Color(0x1a1030)}, false, 3);
        }
    }

    // The large claw rises and opens, and has closed when the blow lands.
    void claws() {
        claw(body(-9, 9, 7), body(-14, 7.5f + 0.5f * k_.breath, 12),
             unit(s_.forward * 0.5f + s_.aside * 0.6f - up * 0.3f), 0.55f, 0.5f + 0.3f * k_.breath);
        const Vec3 hand =
            body(16 + 5 * draw_ + 8 * strike_, 9.5f + 15 * draw_ + 0.6f * k_.breath + strike_, 9 + 5 * draw_);
        const Vec3 way =
            unit(s_.forward * (0.85f - 0.40f * draw_ + 0.3f * strike_) +
                 up * (0.12f + 0.9f * draw_ - 0.2f * strike_) + s_.aside * (0.35f * (1 - strike_)));
        claw(body(10, 9.5f, 6), hand, way, 1.15f,
             0.45f + 0.55f * draw_ - 0.45f * std::min(strike_ * 1.5f, 1.0f));
    }

    // An arm, a palm and two fingers, in the plane that the viewer sees.
    void claw(Vec3 shoulder, Vec3 hand, Vec3 way, float size, float gape) {
        const Vec3 elbow = knee(shoulder, hand, 6.5f * size, up * 0.3f - s_.aside - s_.forward * 0.3f);
        m_.part();
        m_.limb(shoulder, elbow, 2.2f * size, 2.0f * size, kind_.shell, 1);
        m_.limb(elbow, hand, 2.0f * size, 2.5f * size, kind_.shell, 1);
        const Vec3 seen = near * 0.85f + up * 0.5f,
                   over = unit(glm::cross(unit(seen - way * glm::dot(seen, way)), way));
        m_.part();
        m_.egg(hand + way * (2.5f * size), {4.7f * size, 3.5f * size, 5.0f * size}, way, over, kind_.shell);
        for (float side : {-1.0f, 1.0f}) {
            const float open = qf::lerp(-0.12f, side > 0 ? 0.95f : 0.5f, gape);
            const Vec3 out = over * side, on = unit(way * std::cos(open) + out * std::sin(open)),
                       bow = unit(out * std::cos(open) - way * std::sin(open));
            const Vec3 root = hand + way * (5.5f * size) + out * (2.3f * size),
                       bend = root + on * (6.5f * size) + bow * (1.5f * size),
                       tip = root + on * (12.5f * size) - bow * (1.8f * size);
            m_.part();
            m_.limb(root, bend, 2.6f * size, 2.0f * size, kind_.shell, 1);
            m_.limb(bend, tip, 2.0f * size, 0.35f * size, kind_.shell, 0.8f);
            m_.part();
            for (float t : {0.3f, 0.75f, 1.2f})
                m_.ball(root + (bend - root) * t - bow * (1.9f * size), 1.0f * size, kind_.pale, 0.3f);
        }
    }

    static constexpr float middle = -1.5f;  // of the stern
    const Stance s_{0.22f};                 // it walks sideways, and faces the viewer
    const Crab& kind_;
    const Motion k_;
    const float draw_, strike_, rock_, roll_;
    const Vec3 high_, across_;
    ClayModel m_;
};

}

ClayModel wreck_crab(const Moment& moment) { return WreckCrab(moment).made(); }

}
