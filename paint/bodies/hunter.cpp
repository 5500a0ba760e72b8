/*
 * Turns a pose and a look into the model of one hunter. The constructor works out axes and joints
 * once, and knead() then adds the pieces to one shared model, reading those joints. The legs come
 * early because they store the knees and feet that worn armour needs later. Falling and sitting
 * are applied at the end, to the whole model, so the pieces themselves need not know of them,
 * apart from the bent legs of a rider.
 */
#include "paint/bodies/hunter.hpp"

#include "paint/bodies/armor.hpp"
#include "paint/bodies/clays.hpp"
#include "paint/bodies/cloth.hpp"
#include "paint/bodies/weapons.hpp"

namespace qf::paint {

namespace {

// Builds the shape of one hunter, from the feet up. The joints are found first; everything else hangs on
// them.
class HunterShape {
public:
    HunterShape(const HunterPose& pose, const HunterLook& look) : p(pose), k(look) { find_joints(); }

    // Call it once for a shape, since it hands its model away at the end. The legs must come
    // before wear(), which reads the knees and feet that they fill in.
    ClayModel knead() {
        legs();
        coat();
        arms();
        weapon(m, k.weapon, {hand, p.blade, free_hand, p.drawn}, *k.magic);
        if (k.weapon == Weapon::bow) quiver();
        if (k.shoulder_plates) shoulder_plates();
        if (p.orb > 0) orb();
        // Copied because the pose is constant: sway and phase come from the pose, but the length
        // belongs to the look.
        Cape cape = p.cape;
        cape.length = k.cape;
        if (k.cape > 0) hang_cape(m, chest + high * 2.4f - front * 0.6f, front, side, cape, *k.cloth);
        collar();
        if (k.headgear == Headgear::flames)
            burning_hair();
        else
            hood();
        face();
        // A null pointer means that no armour is worn.
        if (k.worn)
            wear(m,
                 {hip, chest, neck, head, high, front, side, head_high, head_front, head_side, knees, feet,
                  k.bulk, p.cape, &k},
                 *k.worn);
        // The back mark lands just where the pose put it, since find_joints() took this same hook
        // away to get the hip.
        m.marks = {
            {"back", hip + hook}, {"hand", hand}, {"free hand", free_hand}, {"blade", hand + p.blade * 5.7f}};
        if (p.fall != 0) topple();
        // Leaves the hip 1.8 above the origin, along the line of the back.
        if (p.seated) m.move(high * 1.8f - hip);  // the saddle is the origin
        // The model is a member, so a plain return would copy it.
        return std::move(m);
    }

private:
    // The order counts: the hip needs the chest's axes, the head needs the neck, and reached()
    // reads the chest through shoulder(), so the hands come last.
    void find_joints() {
        forward = Vec3(direction_at(p.yaw), 0), aside = {-forward.y, forward.x, 0};
        side = turned(aside, up, -p.twist);
        high = unit(up * std::cos(p.lean) + forward * std::sin(p.lean));
        front = turned(forward, up, -p.twist);
        // Takes out the part of front that runs along the back, so that the two are square even
        // when leaning. This needs a front that is not parallel to the back, or nothing is left to
        // scale to length.
        front = unit(front - high * glm::dot(front, high));
        // The back decides where the hips are, so that worn things fit every frame.
        hook = high * 10.4f - front * 3.4f;
        // Works backwards: the pose gives the point on the back where things hang, and the hip is
        // that point less the hook. The hook's y supplies the depth that the flat position lacks.
        hip = seen_at({p.back.x, p.back.y - 16, hook.y}) - hook;
        chest = hip + high * 7.5f, neck = hip + high * 11.0f;
        // The head follows only 0.4 of the chest's twist: with a twist of 0.5 it turns by 0.2 and
        // keeps looking mostly ahead.
        float look = p.yaw + p.look - p.twist * 0.4f;
        head_front = Vec3(direction_at(look), 0), head_side = {-head_front.y, head_front.x, 0};
        // The side was taken before the nod, so it stays level, and the cross product then tilts
        // the top of the head to match.
        head_front = unit(head_front * std::cos(p.nod) - up * std::sin(p.nod));
        head_high = unit(glm::cross(head_front, head_side));
        head = neck + up * 4.6f + forward * 0.9f;
        hand = reached(1, seen_at(p.hand)), free_hand = reached(-1, seen_at(p.free_hand));
    }

    Vec3 shoulder(float s) const { return chest + high * 2.2f + side * (s * 4.4f * k.bulk); }

    // Pulls a target that is too far back along the line from the shoulder, so one 15 away ends
    // 11.2 away. The hand can thus fall short of the pose. The limit stays just under twice the
    // 5.7 that arms() gives to knee().
    Vec3 reached(float s, Vec3 wanted) const {
        constexpr float arm = 11.2f;
        Vec3 way = wanted - shoulder(s);
        return glm::length(way) > arm ? shoulder(s) + unit(way) * arm : wanted;
    }

    void legs() {
        for (float s : {-1.0f, 1.0f}) {
            Vec3 step = s > 0 ? p.right_foot : p.left_foot, top = hip + aside * (s * 2.0f);
            // The step's x goes ahead and its z up; its y is added to a stance of 2.5 on either
            // side, so a positive y spreads both feet.
            Vec3 foot = forward * step.x + up * (step.z + 1.5f) + aside * (s * (2.5f + step.y));
            // A rider's feet ignore the steps of the pose. This spot is about 9 from the top of
            // the leg, so the limit below leaves it alone.
            if (p.seated) foot = hip + forward * 5.5f - up * 6.5f + aside * (s * 5.0f);
            // Twice the 6.0 given to knee(), so the leg can at most be straight.
            if (glm::length(foot - top) > 12) foot = top + unit(foot - top) * 12.0f;
            Vec3 joint = knee(top, foot, 6.0f, forward + aside * (s * 0.25f));
            // Stored before the far leg of a rider is skipped, so that both entries are filled for
            // the armour. The index is 0 for the far side and 1 for the near one.
            knees[s > 0] = joint, feet[s > 0] = foot;
            if (p.seated && s < 0) continue;  // behind the mount
            m.part();
            m.limb(top, joint, 2.4f * k.bulk, 1.9f * k.bulk, k.robe ? *k.coat : clays::trousers, 1);
            m.part();
            m.limb(lerp(joint, foot, k.robe ? 0.5f : 0.05f), foot + up * 0.4f, 2.2f * k.bulk, 1.6f * k.bulk,
                   clays::leather, 1);
            m.egg(foot + forward * 1.1f - up * 0.2f, {1.7f, 2.7f, 1.4f}, up, aside, clays::leather, 1);
        }
    }

    void coat() {
        m.part();
        m.limb(hip + high * 0.5f, chest, 3.5f * k.bulk, 4.0f * k.bulk, *k.coat, 2);
        float hem = k.robe ? 8.5f : 4.8f;
        // Seven folds hang from the waist, and the odd ones are 1 shorter, which makes the hem
        // uneven: 4.8 and 3.8 on a coat, 8.5 and 7.5 on a robe.
        for (int i = -3; i <= 3; ++i) {
            auto n = static_cast<float>(i);
            Vec3 top = hip + side * (n * 1.2f) + front * (1.9f - std::abs(n) * 0.5f);
            m.limb(top,
                   top - up * (hem - static_cast<float>(i & 1)) + front * 0.8f +
                       side * (n * (k.robe ? 0.6f : 0.3f)),
                   1.5f, k.robe ? 2.1f : 1.3f, *k.coat, k.robe ? 2.4f : 0.9f);
            // A robe gets a second row behind the first, so that it closes around the legs.
            if (k.robe)
                m.limb(top - front * 3.0f, top - front * 3.8f - up * hem + side * (n * 0.6f), 1.6f, 2.1f,
                       *k.coat, 2.4f);
        }
        m.part();
        m.egg(hip + high * 1.6f, {4.3f * k.bulk, 4.0f * k.bulk, 0.9f}, high, side, clays::shade);
        m.part();
        m.block(hip + high * 1.6f + front * 3.9f, {1.1f, 0.6f, 1.1f}, high, side, 0.3f, clays::gold);
    }

    void arms() {
        for (float s : {-1.0f, 1.0f}) {
            Vec3 to = s > 0 ? hand : free_hand,
                 elbow = knee(shoulder(s), to, 5.7f, aside * (s * 0.6f) - up - forward * 0.7f);
            m.part();
            m.limb(shoulder(s), elbow, 2.0f * k.bulk, 1.7f * k.bulk, *k.dark, 1);
            m.part();
            // Stops at 0.8 of the forearm so that the hand shows. A robe's sleeve widens towards
            // it, while a leather one narrows.
            m.limb(lerp(elbow, to, 0.1f), lerp(elbow, to, 0.8f), 2.0f * k.bulk,
                   (k.robe ? 2.1f : 1.5f) * k.bulk, k.robe ? *k.coat : clays::leather, 1);
            m.ball(to, 1.6f * k.bulk, clays::skin, 0.4f);
        }
    }

    void quiver() {
        for (int i = 0; i < 3; ++i) {
            Vec3 at = chest - front * 4.6f + side * (2.2f + static_cast<float>(i) * 0.9f) + high * 2.0f;
            m.part();
            // The case is made once, in the same part as the first arrow; the later rounds only
            // add arrows.
            if (i == 0) m.limb(at - high * 6.0f - side * 2.0f, at + high * 2.0f, 1.7f, 2.0f, clays::leather);
            m.limb(at + high * 2.0f, at + high * 5.2f + side * 0.8f, 0.4f, 0.9f,
                   i == 1 ? clays::ember : clays::sky);
        }
    }

    void shoulder_plates() {
        // Has to be set back to 0 at the end, or the pieces that follow would land on this layer
        // too.
        m.layer(1);
        for (float s : {-1.0f, 1.0f}) {
            Vec3 at = chest + high * 3.4f + side * (s * 6.0f), out = unit(high + side * (s * 0.7f));
            m.part();
            m.egg(at, {3.2f, 3.5f, 2.5f}, out, side, clays::iron);
            m.part();
            m.egg(at - out * 1.5f, {4.0f, 4.2f, 1.0f}, out, side, clays::gold);
            m.part();
            m.egg(at - out * 2.6f + side * (s * 0.6f), {3.6f, 3.8f, 1.8f}, out, side, clays::iron);
            if (s < 0) continue;
            Vec3 bend = at + out * 4.0f + Vec3(-2.0f, 0, 1.0f);  // a horn on the near one
            m.part();
            m.limb(at + out * 1.6f, bend, 1.5f, 1.0f, clays::ivory, 0.5f);
            m.limb(bend, at + out * 4.5f + Vec3(-2.5f, 0, 4.5f), 1.0f, 0.1f, clays::ivory, 0.5f);
        }
        m.layer(0);
    }

    void orb() {
        // The distance grows with the radius, so the orb swells away from the palm: one of radius
        // 5 has its middle 5.1 ahead of the hand.
        Vec3 middle = free_hand + Vec3(p.orb * 0.9f + 0.6f, 1, p.orb * 0.4f);
        m.part();
        m.ball(middle, p.orb, *k.magic);
        for (int i = 0; i < 5; ++i) {
            // Adding the radius to the angle makes the ring of sparks turn as the orb grows.
            Vec2 around = direction_at(static_cast<float>(i) * tau / 5 + p.orb) * (p.orb * 1.9f);
            m.ball(middle + Vec3(around.x, 0.5f, around.y), 0.35f + 0.12f * p.orb, *k.magic);
        }
    }

    void collar() {
        m.part();
        m.egg(chest + high * 2.7f, {6.0f * k.bulk, 4.8f, 2.6f}, high, side, *k.cloth, 1.5f);
        if (k.fur_collar) {
            m.part();
            for (int i = 0; i < 9; ++i) {
                Vec2 around = direction_at(static_cast<float>(i) * tau / 9);
                m.ball(neck - high * 1.0f + side * (around.x * 5.4f * k.bulk) + front * (around.y * 4.4f),
                       2.1f, clays::pelt, 1);
            }
        }
        m.part();  // a scarf with two loose ends
        m.egg(neck + high * 0.3f + front * 1.0f, {5.0f, 5.0f, 1.9f}, high, side, *k.accent, 1);
        for (float end : {0.0f, 1.0f}) {
            // Both ends start at one point; the second hangs shorter, 2.2 a link against 2.6, and
            // swings out of step, so they part.
            Vec3 at = neck - front * 3.6f + side * 2.0f + high * 0.6f;
            for (int j = 1; j <= 3; ++j) {
                // A swing of 0 hangs straight down and a larger one lifts the scarf backwards. The
                // 1.1 taken off for each link lets the wave run down towards the tip.
                float swing = p.cape.sway * 1.8f + 0.35f +
                              0.5f * std::sin(p.cape.phase - static_cast<float>(j) * 1.1f + end);
                Vec3 next =
                    at + unit(front * -std::sin(swing) - up * std::cos(swing) + side * (0.25f - 0.3f * end)) *
                             (2.6f - 0.4f * end);
                m.limb(at, next, 1.2f, j == 3 ? 0.5f : 1.1f, *k.accent, 0.6f);
                at = next;
            }
        }
    }

    Vec3 in_head(float ahead, float above, float out) const {
        return head + head_front * ahead + head_high * above + head_side * out;
    }

    // A peak at the back, folds on the sides, and a light seam around the opening.
    void hood() {
        // The test for null comes first, so the slot is read only when something is worn. A helm
        // takes the hood's shape but brings its own clays and layer.
        const bool hat = k.headgear == Headgear::hat, helm = k.worn && k.worn->slot == ArmorSlot::helm;
        const auto [cloth, band] = helm ? helm_clay(*k.worn) : HelmClay{k.cloth, k.accent};
        m.layer(helm ? armor_layer : 0);
        m.part();
        m.egg(in_head(-0.4f, 0, 0), {5.5f, 5.3f, 5.6f}, head_high, head_side, *cloth, 1);
        // The offsets are along the world's axes, so the peak does not turn with the head. A tip
        // longer than 9 hangs lower, at -1.5 instead of 1.8.
        Vec3 peak = head + Vec3(-k.hood_tip, -2, k.hood_tip > 9 ? -1.5f : 1.8f);
        if (hat) peak = head + Vec3(-2.0f, -1, 6.5f);
        m.limb(in_head(-1.5f, 2.6f, 0), peak, 3.6f, hat ? 2.4f : 0.6f, *cloth, 3.5f);
        if (hat) m.limb(peak, peak + Vec3(-5.0f, 0, 2.2f - 1.2f * p.cape.sway), 2.4f, 0.5f, *cloth, 2);
        for (float s : {-1.0f, 1.0f})
            m.limb(in_head(1.0f, 1.8f, s * 4.9f), neck + head_side * (s * 4.2f) - head_front * 2.5f, 0.9f,
                   1.4f, *cloth, 1.2f);
        // The two cuts work as a pair: this one leaves the seam's colour, and the next, narrower
        // and set further back, hollows out the dark inside and leaves the seam as a rim. They
        // need the cloth to be there already.
        m.egg(in_head(6.3f, -1.8f, 0), {5.0f, 4.0f, 5.5f}, head_high, head_side, *k.seam).carves = true;
        m.egg(in_head(5.2f, -1.9f, 0), {4.2f, 4.8f, 4.7f}, head_high, head_side, clays::shade).carves = true;
        if (hat) {
            m.part();  // the brim
            m.egg(in_head(0.3f, 2.6f, 0), {8.6f, 8.2f, 0.8f}, unit(head_high - head_front * 0.12f), head_side,
                  *cloth);
            m.part();
            m.egg(in_head(-0.6f, 3.8f, 0), {4.9f, 4.7f, 1.0f}, head_high, head_side, *band);
        }
        m.layer(0);
    }

    void burning_hair() {
        m.part();
        m.egg(in_head(-0.8f, 0.4f, 0), {4.6f, 4.3f, 4.4f}, head_high, head_side, *k.hair, 1);
        m.part();
        for (int i = 0; i < 7; ++i) {
            auto n = static_cast<float>(i);
            Vec3 at =
                in_head(1.8f - n * 0.8f, 3.2f - 0.25f * n * n * 0.3f, static_cast<float>(i % 3 - 1) * 2.2f);
            for (int j = 1; j <= 3; ++j) {
                // The shift by n keeps the seven tongues from moving together, and the one by j
                // sends the flicker up along a tongue.
                float flicker = std::sin(p.cape.phase + n * 2.1f - static_cast<float>(j));
                Vec3 next = at + Vec3(-0.8f - 2.4f * p.cape.sway + 0.5f * flicker, 0,
                                      3.0f - 0.8f * p.cape.sway - 0.2f * n);
                // The thickness carries on from link to link: 1.9 to 1.3, then to 0.7, then to 0.1
                // at the tip.
                m.limb(at, next, 2.5f - 0.6f * static_cast<float>(j), 1.9f - 0.6f * static_cast<float>(j),
                       *k.magic, 1.1f);
                at = next;
            }
        }
    }

    void face() {
        m.part();
        m.egg(in_head(0.6f, -1.7f, 0), {3.9f, 3.7f, 4.1f}, head_high, head_side, clays::skin);
        // Burning hair has already covered the scalp, so the fringe and its loose strand are left
        // out.
        if (k.headgear != Headgear::flames) {
            m.part();
            m.egg(in_head(1.9f, 1.4f, 0), {3.9f, 2.9f, 1.9f}, unit(head_high + head_front * 0.3f), head_side,
                  *k.hair, 0.5f);
            m.limb(in_head(4.0f, 1.4f, -0.5f), in_head(3.6f, -0.6f, 3.2f), 0.9f, 0.3f, *k.hair, 0.6f);
        }
        for (float eye : {-1.55f, 1.45f})
            m.stamp(in_head(4.2f, -1.9f, eye), {"0", "0", "1"}, {Color(0x1c1033), Color(0x4a3560)}, false, 3);
    }

    void topple() {
        // Turns the finished model about a point 2.5 above the ground, so this must come after the
        // last piece has been added.
        m.turn({0, 0, 2.5f}, aside, p.fall);
        float reach = k.weapon == Weapon::great_sword ? 12.0f : 5.0f;
        // Grows with the sine of the fall, from nothing when upright to the whole reach at a
        // quarter turn, so the body does not jump as it drops. A great sword needs more, 12
        // instead of 5.
        m.move({reach * std::sin(p.fall), 0, 0});  // back into the middle
        m.settle();
    }

    // Pose and look are only referred to, so both must outlive the shape; hunter() uses it up
    // within one expression.
    const HunterPose& p;
    const HunterLook& k;
    ClayModel m;
    Vec3 forward, aside;     // of the hips
    Vec3 high, front, side;  // of the chest
    Vec3 head_front, head_side, head_high;
    Vec3 hook, hip, chest, neck, head, hand, free_hand;
    std::array<Vec3, 2> knees, feet;  // far, near
};

}

ClayModel hunter(const HunterPose& pose, const HunterLook& look) { return HunterShape(pose, look).knead(); }

}
