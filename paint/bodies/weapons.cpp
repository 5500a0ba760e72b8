#include "paint/bodies/weapons.hpp"

#include "paint/bodies/clays.hpp"

namespace qf::paint {

namespace {

using namespace clays;

void short_blade(ClayModel& m, Vec3 hand, Vec3 b, Vec3 flat, float length) {
    m.part();
    m.block(hand + b * (length * 0.5f), {1.0f, 0.3f, length * 0.4f}, b, flat, 0.1f, steel);
    m.limb(hand + b * (length * 0.87f), hand + b * (length + 0.4f), 0.85f, 0.1f, steel, 0.3f);
    m.part();
    m.limb(hand + b * 2.0f - flat * 2.2f, hand + b * 2.0f + flat * 2.2f, 0.65f, 0.65f, gold);
    m.limb(hand - b * 2.2f, hand + b * 1.8f, 0.7f, 0.6f, gold);
}

void great_sword(ClayModel& m, Vec3 hand, Vec3 b, Vec3 flat) {
    m.part();
    m.block(hand + b * 12.5f, {2.1f, 0.4f, 9.5f}, b, flat, 0.1f, steel);
    m.plate(hand + b * 21.5f - flat * 2.1f, hand + b * 21.5f + flat * 2.1f, hand + b * 25.0f + flat * 0.9f,
            0.4f, steel);
    m.part();
    m.block(hand + b * 10.5f, {0.55f, 0.7f, 6.5f}, b, flat, 0.1f, ember);
    m.part();
    m.limb(hand + b * 2.6f - flat * 3.6f, hand + b * 2.6f + flat * 3.6f, 0.9f, 0.9f, gold);
    m.limb(hand - b * 4.5f, hand + b * 2.0f, 0.8f, 0.7f, leather);
    m.ball(hand - b * 5.0f, 1.2f, gold);
}

void bow(ClayModel& m, const Grip& g, Vec3 b, Vec3 flat) {
    m.part();
    Vec3 tips[2];
    for (int side = 0; side < 2; ++side) {
        Vec3 at = g.hand, out = flat * (side ? 1.0f : -1.0f);
        for (int j = 1; j <= 4; ++j) {
            auto n = static_cast<float>(j);
            Vec3 next = g.hand + out * (2.6f * n) - b * (0.28f * n * n) + b * (j == 4 ? 1.2f : 0);
            m.limb(at, next, 1.05f - 0.14f * n, 0.95f - 0.14f * n, wood, 0.3f);
            at = next;
        }
        tips[side] = at;
    }
    m.part();
    Vec3 pull = g.drawn ? g.free_hand : lerp(tips[0], tips[1], 0.5f);
    for (Vec3 tip : tips) m.limb(tip, pull, 0.30f, 0.30f, ivory);
    if (!g.drawn) return;
    m.part();
    m.limb(g.free_hand, g.hand + b * 4.0f, 0.4f, 0.4f, braid);
    m.limb(g.hand + b * 4.0f, g.hand + b * 6.5f, 0.9f, 0.1f, sky);
}

void staff(ClayModel& m, Vec3 hand, Vec3 b, Vec3 flat, const Clay& magic) {
    m.part();
    m.limb(hand - b * 12.0f, hand + b * 11.0f, 0.75f, 0.95f, wood);
    m.part();
    for (float side : {-1.0f, 1.0f}) {  // a fork of gold around the stone
        Vec3 bend = hand + b * 13.5f + flat * (side * 2.9f);
        m.limb(hand + b * 10.5f, bend, 0.9f, 0.8f, gold, 0.4f);
        m.limb(bend, hand + b * 17.5f + flat * (side * 1.6f), 0.8f, 0.3f, gold, 0.4f);
    }
    m.part();
    m.egg(hand + b * 14.6f, {1.7f, 1.7f, 2.3f}, b, flat, magic);
}

void mace(ClayModel& m, Vec3 hand, Vec3 b, Vec3 flat, const Clay& magic) {
    m.part();
    m.limb(hand - b * 3.0f, hand + b * 10.0f, 0.8f, 0.9f, leather);
    m.part();
    m.ball(hand + b * 13.0f, 2.5f, magic);  // an ember in a cage of iron
    m.part();
    const Vec3 across = unit(glm::cross(b, flat));
    for (int i = 0; i < 4; ++i) {
        Vec2 around = direction_at(static_cast<float>(i) * pi / 2 + 0.6f) * 3.0f;
        Vec3 out = flat * around.x + across * around.y;
        m.limb(hand + b * 9.8f, hand + b * 12.5f + out, 0.8f, 0.8f, iron, 0.3f);
        m.limb(hand + b * 12.5f + out, hand + b * 17.0f, 0.8f, 0.5f, iron, 0.3f);
    }
}

void lance(ClayModel& m, Vec3 hand, Vec3 b, Vec3 flat, const Clay& magic) {
    m.part();
    m.limb(hand - b * 11.0f, hand + b * 9.0f, 0.7f, 0.8f, wood);
    m.part();
    m.limb(hand + b * 8.0f, hand + b * 11.0f, 1.7f, 2.3f, magic, 0.5f);  // a blade of ice
    m.limb(hand + b * 11.0f, hand + b * 19.0f, 2.3f, 0.1f, magic, 0.5f);
    for (float side : {-1.0f, 1.0f})
        m.limb(hand + b * 9.0f, hand + b * 12.5f + flat * (side * 4.0f), 1.1f, 0.1f, magic, 0.4f);
    m.part();
    m.ball(hand + b * 7.8f, 1.3f, gold);
}

}

void weapon(ClayModel& m, Weapon kind, const Grip& g, const Clay& magic) {
    const Vec3 b = g.along, flat = unit(glm::cross(Vec3(0, 1, 0.45f), b));
    switch (kind) {
        case Weapon::daggers: {
            short_blade(m, g.hand, b, flat, 14);
            Vec3 second = unit(Vec3(0.15f - 0.5f * b.x, 0.3f, -0.9f));  // held the other way round
            short_blade(m, g.free_hand, second, unit(glm::cross(Vec3(0, 1, 0.45f), second)), 10);
            break;
        }
        case Weapon::great_sword: great_sword(m, g.hand, b, flat); break;
        case Weapon::bow: bow(m, g, b, flat); break;
        case Weapon::staff: staff(m, g.hand, b, flat, magic); break;
        case Weapon::mace: mace(m, g.hand, b, flat, magic); break;
        case Weapon::lance: lance(m, g.hand, b, flat, magic); break;
    }
}

}
