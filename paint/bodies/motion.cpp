#include "paint/bodies/motion.hpp"

namespace qf::paint {

Motion motion(const Moment& moment) {
    float at = moment.at;
    Motion m;
    m.phase = at * tau;
    m.tail = std::sin(m.phase - 0.9f);
    if (moment.is("idle")) {
        m.breath = std::sin(m.phase);
        m.head = 0.10f * std::sin(m.phase);
    }
    if (moment.is("walk")) {
        m.gait = at;
        m.breath = 0.8f * std::sin(2 * m.phase);
        m.head = 0.10f * std::sin(2 * m.phase + 0.6f);
    }
    if (moment.is("windup")) {
        m.push = curve(at, {0, -1, -4, -6, -6.5f});
        m.crouch = curve(at, {0, 1, 2, 2.6f, 2.8f});
        m.pitch = curve(at, {0, 0.05f, 0.12f, 0.16f, 0.17f});
        m.head = curve(at, {0, -0.15f, -0.28f, -0.34f, -0.30f});
        m.jaw = curve(at, {0, 0, 0.5f, 1, 1});
    }
    if (moment.is("attack")) {
        m.push = curve(at, {9, 12, 11, 6, 2, 0});
        m.crouch = curve(at, {-2, -0.5f, 1.5f, 1, 0, 0});
        m.pitch = curve(at, {-0.22f, -0.05f, 0.1f, 0.05f, 0, 0});
        m.head = curve(at, {0.35f, 0.55f, 0.1f, -0.1f, 0, 0});
        m.jaw = curve(at, {1, 0.6f, 0, 0, 0, 0});
    }
    return m;
}

Flare::Flare(const Motion& k)
    : strike(k.strike()), draw(k.draw()), phase(k.phase), trail(k.gait < 0 ? 0.35f : 1) {}

void leg(ClayModel& model, const Stance& stance, Vec3 hip, Vec3 foot, const Leg& leg, const Clay& hide,
         const Clay& toes) {
    float thick = leg.thickness;
    Vec3 ankle =
        foot + up * (1.2f + leg.hock) - stance.forward * (leg.hock * 0.55f * std::max(leg.bend, 0.15f));
    Vec3 joint = knee(hip, ankle, leg.bone, stance.forward * leg.bend);
    model.part();
    model.limb(hip, joint, thick * 1.45f, thick * 0.85f, hide, 2);
    model.limb(joint, ankle, thick * 0.85f, thick * 0.6f, hide, 1);
    if (leg.hock <= 0) {
        model.limb(foot + up * 1.6f, foot + stance.forward * 0.5f + up * 0.8f, thick * 0.75f, thick * 0.85f,
                   toes);
        return;
    }
    model.limb(ankle, foot + up * 0.9f, thick * 0.6f, thick * 0.6f, hide, 0.8f);
    model.egg(foot + stance.forward + up * 0.8f, {thick * 0.75f, thick * 1.25f, 1.0f}, up, stance.aside, toes,
              0.8f);
}

}
