#include "paint/bodies/skeleton.hpp"

namespace qf::paint {

Vec3 knee(Vec3 from, Vec3 to, float bone, Vec3 pole) {
    Vec3 way = to - from, along = unit(way);
    float half = glm::length(way) / 2, out = bone > half ? std::sqrt(bone * bone - half * half) : 0;
    return lerp(from, to, 0.5f) + unit(pole - along * glm::dot(along, pole)) * out;
}

float curve(float at, std::initializer_list<float> values) {
    float place = saturate(at) * static_cast<float>(values.size() - 1);
    auto index = std::min(static_cast<std::size_t>(place), values.size() - 2);
    float t = place - static_cast<float>(index);
    return qf::lerp(values.begin()[index], values.begin()[index + 1], t * t * (3 - 2 * t));
}

Vec3 along(std::span<const Vec3> points, float at) {
    float place = saturate(at) * static_cast<float>(points.size() - 1);
    auto index = std::min(static_cast<std::size_t>(place), points.size() - 2);
    float t = place - static_cast<float>(index);
    Vec3 before = points[index > 0 ? index - 1 : 0], from = points[index], to = points[index + 1];
    Vec3 after = points[std::min(index + 2, points.size() - 1)];
    return (from * 2.0f + (to - before) * t + (before * 2.0f - from * 5.0f + to * 4.0f - after) * (t * t) +
            (from * 3.0f - before - to * 3.0f + after) * (t * t * t)) *
           0.5f;
}

Footfall footfall(float phase, float stride, float lift) {
    constexpr float standing = 0.6f;
    phase -= std::floor(phase);
    if (phase < standing) return {stride * (1 - 2 * phase / standing), 0};
    float t = (phase - standing) / (1 - standing);
    return {stride * (2 * t * t * (3 - 2 * t) - 1), lift * std::sin(t * pi)};
}

}
