#include "paint/bodies/robe.hpp"

namespace qf::paint {

Robe::Robe(const BossMove& k, const Cut& cut, const Clay& cloth, const Clay& sleeve, const Clay& skin,
           float hover)
    : s(0.82f) {
    const float step = k.gait < 0 ? 0 : std::sin(k.gait * tau);
    const float lean = cut.hunch + 0.55f * k.lean + 0.05f * step;
    high = unit(up * std::cos(lean) + s.forward * std::sin(lean));
    hip =
        s.at(3 * k.lean,
             cut.hem + hover + k.breath * (k.gait < 0 ? 0.5f : 0.9f) - k.crouch - cut.hem * 0.75f * k.fallen,
             step * 1.2f);
    chest = hip + high * (cut.tall * (1 - 0.5f * k.fallen)),
    head = chest + unit(high + s.forward * 0.35f) * (cut.tall * 0.55f);
    m.part();
    m.limb(hip, chest, cut.width, cut.width * 0.92f, cloth, 3);
    for (int i = 0; i < 12; ++i) {  // the skirt: folds all around, swinging with each step
        auto n = static_cast<float>(i);
        Vec2 around = direction_at(n * tau / 12);
        Vec3 at = hip + s.forward * (around.x * cut.width * 0.55f) + s.aside * (around.y * cut.width * 0.6f);
        Vec3 hem = s.forward * (around.x * cut.width * 0.75f + step * 1.5f * around.y) +
                   s.aside * (around.y * cut.width * 0.8f);
        float swing = 0.5f * std::sin(k.phase + n * 1.3f), length = cut.hem - k.crouch + (i % 2) * 1.2f - 1;
        m.limb(
            at,
            at + hem * (1 + 0.12f * std::max(k.crouch, 0.0f)) + s.aside * swing - up * std::max(length, 2.0f),
            cut.width * 0.42f, cut.width * 0.34f, cloth, 1.6f);
    }
    for (float side : {-1.0f, 1.0f}) {
        Vec3 shoulder = chest + s.aside * (side * cut.width * 0.9f);
        float up_high = k.raise * (side > 0 ? 1.0f : 0.85f);
        Vec3 hand = shoulder + s.at(5 + 13 * k.reach - 4 * k.raise - 2.5f * step * side,
                                    -7 + 21 * up_high + 6 * k.reach - 3 * k.fallen,
                                    side * (2.5f + 3 * k.raise - 3 * k.reach));
        Vec3 elbow = knee(shoulder, hand, 9, s.aside * (side * 0.9f) - up * 0.6f - s.forward * 0.4f);
        m.part();
        m.limb(shoulder, elbow, 2.8f, 2.3f, sleeve, 1);
        m.limb(elbow, lerp(elbow, hand, 0.85f), 2.5f, 3.0f, sleeve, 1);
        // The end of the sleeve hangs down.
        m.limb(lerp(elbow, hand, 0.7f), lerp(elbow, hand, 0.7f) - up * 4.5f, 2.4f, 0.8f, sleeve, 1.5f);
        m.part();
        m.ball(hand, 1.6f, skin, 0.5f);
        for (float finger : {-1.0f, 0.0f, 1.0f})
            m.limb(hand, hand + unit(hand - elbow) * 3.6f + s.aside * (finger * 1.1f) + up * (k.raise - 0.5f),
                   0.7f, 0.25f, skin, 0.4f);
        hands[side > 0] = hand;
    }
    m.mark("hand", hands[1]);
}

void Robe::magic(float size, const Clay& light) {
    if (size < 0.15f) return;
    for (Vec3 hand : hands) {
        m.part();
        m.ball(hand + s.forward * 3.0f + up * 1.5f, 1.2f + 2.6f * size, light);
    }
}

}
