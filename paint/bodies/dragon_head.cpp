#include "paint/bodies/dragon.hpp"

// The head of every great dragon, on whatever body.
namespace qf::paint {

namespace {

class HeadShape {
public:
    HeadShape(ClayModel& model, const DragonMove& move, const DragonLook& dragon, Vec3 at, Vec3 way)
        : m(model), k(move), l(dragon), skull(at), look(way) {}

    void knead() {
        const Vec3 lower = turned(look, aside, -0.10f - k.jaw * 0.55f);
        m.part();
        m.egg(h(2, 0.5f, 0), {6.0f, 7.5f, 5.6f}, crown, aside, *l.scales);
        m.limb(h(6, 0.2f, 0), h(17, -0.6f, 0), 4.6f, 3.0f, *l.scales, 3);
        m.egg(h(17.5f, 1.6f, 0), {2.8f, 2.4f, 1.6f}, crown, aside, *l.scales, 2);
        for (float side : {-1.0f, 1.0f})
            m.limb(h(3, 3.8f, side * 4.2f), h(9, 2.6f, side * 3.0f), 1.7f, 0.9f, *l.scales, 1);
        m.part();
        m.limb(h(3, -4.0f, 0), h(3, -4.0f, 0) + lower * 12.5f, 3.3f, 1.8f, *l.scales, 2);
        m.mark("mouth", h(15, -3.5f, 0));
        m.part();
        for (float side : {-1.0f, 1.0f})
            for (int j = 0; j < 4; ++j) {
                float x = 17 - static_cast<float>(j) * 2.7f;
                m.limb(h(x, -2.6f, side * 2.4f), h(x, -5.4f + static_cast<float>(j & 1), side * 2.6f), 0.75f,
                       0.15f, *l.horn);
            }
        if (k.fire > 0) {  // its next breath gathers behind the teeth
            m.part();
            m.egg(h(13 + 5 * k.fire, -3.5f - 2.5f * k.jaw, 0),
                  {2.2f + 2.6f * k.fire, 3.0f + 5.5f * k.fire, 2.2f + 2.6f * k.fire}, crown, aside,
                  *l.breath);
        }
        horns();
        m.stamp(h(6.5f, 2.2f, 4.4f),
                k.fallen > 0.5f ? std::vector<std::string>{"....", "0000"}
                                : std::vector<std::string>{".111.", "12221", ".111."},
                {Color(0x1a1030), l.eye, l.eye_light}, k.fallen <= 0.5f, 5);
    }

    void horns() {
        if (l.horns == Horns::frill) return frill();
        for (float side : {-1.0f, 1.0f}) {
            m.part();
            Vec3 at = h(-1, 4, side * 4.0f);
            for (int j = 0; j < 4; ++j) {
                auto n = static_cast<float>(j);
                Vec3 way = look * -5.0f + crown * (2.6f - n * 0.2f + n * n * 0.35f) +
                           aside * (side * (1.6f - 0.5f * n));
                if (l.horns == Horns::ram)
                    way = look * (-4.6f + 2.9f * n) + crown * (3.0f - 2.8f * n) + aside * (side * 2.6f);
                if (l.horns == Horns::crown)
                    way = look * (-1.8f + 0.4f * n) + crown * 5.2f + aside * (side * (1.8f - 0.9f * n));
                m.limb(at, at + way, 2.3f - 0.55f * n, 1.75f - 0.55f * n, *l.horn, 0.5f);
                at += way;
            }
            m.part();
            m.limb(h(-1, -1, side * 5.2f), h(-8, -2.5f, side * 8.0f), 1.7f, 0.2f, *l.horn);
            if (l.horns != Horns::crown) continue;
            for (int j = 0; j < 2; ++j) {
                auto n = static_cast<float>(j);
                m.limb(h(2.5f + n * 3, 4.2f, side * (2.6f - n)),
                       h(3.0f + n * 3.4f, 11.5f - n * 3, side * (3.6f - n)), 1.5f, 0.2f, *l.horn);
            }
        }
    }

    // Fins behind the jaw, which open with it.
    void frill() {
        const float open = 0.6f + 0.4f * k.jaw;
        for (float side : {-1.0f, 1.0f}) {
            auto ray = [&](int i) {
                float around = -0.7f + static_cast<float>(i) * 0.55f;
                return h(-5 - 9 * open, 13 * std::sin(around) + 2, side * (4 + 9 * open * std::cos(around)));
            };
            Vec3 root = h(0, 0.5f, side * 4.5f);
            m.part();
            for (int i = 0; i < 4; ++i)
                m.plate(root, ray(i), ray(i + 1), 0.4f, side > 0 ? *l.wing : *l.far_wing, 0.4f);
            m.part();
            for (int i = 0; i < 5; ++i) m.limb(root, lerp(root, ray(i), 1.1f), 1.1f, 0.3f, *l.horn);
        }
    }

private:
    Vec3 h(float x, float z, float y) const { return skull + look * x + crown * z + aside * y; }

    ClayModel& m;
    const DragonMove& k;
    const DragonLook& l;
    const Vec3 skull, look, aside = unit(glm::cross(up, look)), crown = unit(glm::cross(look, aside));
};

}

void dragon_head(ClayModel& model, const DragonMove& move, const DragonLook& look, Vec3 skull, Vec3 way) {
    HeadShape(model, move, look, skull, way).knead();
}

}
