#include "paint/bodies/cloth.hpp"

namespace qf::paint {

void hang_cape(ClayModel& model, Vec3 from, Vec3 forward, Vec3 side, const Cape& cape, const Clay& cloth,
               const Clay* hem) {
    constexpr int strips = 15, pieces = 6;
    const float flies = saturate(cape.sway * 1.25f - 0.25f);  // 0: it hangs, 1: it streams
    // The cloth streams back in the plane of the picture.
    const Vec3 away = unit({-forward.x - 0.9f, -forward.y, -forward.z * 0.3f});
    model.part();
    for (int i = 0; i < strips; ++i) {
        auto n = static_cast<float>(i);
        float across = n / (strips - 1), around = qf::lerp(-1.2f, 1.75f, across),
              fold = 1.3f * std::cos(n * 1.75f);
        Vec3 out = forward * -std::cos(around) + side * std::sin(around);
        Vec3 at = from + out * (3.3f + 1.3f * std::abs(std::sin(around)));
        float length = cape.length * (1 - 0.34f * std::pow(std::abs(across - 0.40f) / 0.6f, 2.5f)) *
                       (1 + flies * (0.35f - 0.5f * std::abs(across - 0.6f))) *
                       (1 + 0.05f * std::cos(n * 1.75f));
        for (int j = 1; j <= pieces; ++j) {
            float down = static_cast<float>(j) / pieces;
            float angle = cape.sway * (0.45f + 1.1f * down) +
                          cape.wave * 0.5f * down * std::sin(cape.phase - down * 3.0f + n * 0.22f);
            Vec3 way = up * -std::cos(angle) + away * std::sin(angle) +
                       out * (cape.flare * (1 - flies) * (j == 1 ? 2.2f : 1.0f));
            // Turns the cloth towards the viewer: a physically correct cape would be seen edge-on.
            way.z += flies * ((0.45f - across) * 0.16f +
                              0.6f * cape.wave * std::cos(cape.phase - down * 4.5f - across));
            Vec3 next = at + unit(way) * (length / pieces);
            model.limb(at + out * (fold * (down - 1.0f / pieces)), next + out * (fold * down), 1.05f,
                       j == pieces ? 0.8f : 1.05f, j == pieces && hem ? *hem : cloth, 1.3f);
            at = next;
        }
    }
}

}
