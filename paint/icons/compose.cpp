#include "paint/icons/signs.hpp"

namespace qf::paint::icons {

// Returns a layer with a transform applied. Far from the sign, the distance is estimated without calling its
// shape.
static ReliefLayer moved(const ReliefLayer& layer, const Transform& into, float size) {
    constexpr float reach = 24;  // from the middle to the end of the longest signs
    Transform back = into.inverse();
    ReliefLayer result = layer;
    result.turn = 0;
    result.bevel *= size;
    result.shape = [layer, back, size](Vec2 place) {
        Vec2 from = back(place);
        float far = glm::length(from - relief_center) - reach;
        return size * (far > 0 ? far + 1 : layer.at(from));
    };
    if (layer.tone)
        result.tone = [layer, back](Vec2 place) { return layer.tone(layer.unturned(back(place))); };
    return result;
}

static Relief moved(const Relief& sign, const Transform& into, float size) {
    Relief result;
    for (const ReliefLayer& layer : sign.layers) result.layers.push_back(moved(layer, into, size));
    for (const Halo& halo : sign.halos) result.halo(into(halo.center), halo.radius * size, halo.color);
    return result;
}

Relief at(const Relief& sign, Vec2 center, float size, float degrees) {
    Transform into = Transform::move(center) * Transform::turn(degrees * pi / 180) *
                     Transform::scale(Vec2(size)) * Transform::move(-relief_center);
    return moved(sign, into, size);
}

Relief operator+(Relief below, const Relief& above) {
    below.layers.insert(below.layers.end(), above.layers.begin(), above.layers.end());
    below.halos.insert(below.halos.end(), above.halos.begin(), above.halos.end());
    return below;
}

Relief turned(const Relief& sign, float degrees) { return at(sign, relief_center, 1, degrees); }

Relief mirrored(const Relief& sign) {
    return moved(sign, Transform::move({relief_size, 0}) * Transform::scale({-1, 1}), 1);
}

Relief pair(const Relief& sign) { return mirrored(sign) + sign; }

Relief fan(const Relief& sign, int count, float degrees) {
    constexpr Vec2 grip{5.5f, 22.5f};
    Relief whole;
    for (int i = 0; i < count; ++i) {
        float angle = degrees * (static_cast<float>(i) / static_cast<float>(count - 1) - 0.5f);
        Vec2 center = grip + Transform::turn(angle * pi / 180)(relief_center - grip);
        whole = std::move(whole) + at(sign, center, count > 3 ? 0.6f : 0.7f, angle);
    }
    return whole;
}

Relief rain(const Relief& sign, int count) {
    Relief whole;
    float size = count > 3 ? 0.46f : 0.6f;
    for (int i = 0; i < count; ++i) {
        float along = (static_cast<float>(i) + 0.5f) / static_cast<float>(count);
        Vec2 center(2 + 24 * along, i % 2 ? 18.5f : 9.5f);
        whole = std::move(whole) + at(sign, center, size, 180);
    }
    return whole;
}

Relief circle(const Relief& sign, int count, float size) {
    Relief whole;
    for (int i = 0; i < count; ++i) {
        float angle = tau * static_cast<float>(i) / static_cast<float>(count) - pi / 2;
        Vec2 center = relief_center + direction_at(angle) * (13.5f - 11 * size);
        whole = std::move(whole) + at(sign, center, size, angle * 180 / pi + 90);
    }
    return whole;
}

Relief with(const Relief& main, const Relief& small) {
    return at(main, {12.5f, 12.5f}, 0.88f) + at(small, {20.4f, 20.4f}, 0.52f);
}

Relief lit(Relief sign, const Ramp& light) {
    sign.halo(relief_center, 14, light[2].with_alpha(0.42f));
    return sign;
}

}
