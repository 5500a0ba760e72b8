/*
 * Turns a few numbers into the shapes and tones that signs are drawn with. path and spikes return
 * shapes, halves and stripes return functions that give a brightness for a point, and form chooses
 * between the relief's shine and add by the ramp it is given. Nothing is kept between calls.
 */
#include "paint/icons/forms.hpp"

namespace qf::paint::icons {

static bool is_light(const Ramp& ramp) {
    Color deepest = ramp.deepest();
    // Tests the brightest channel of the darkest colour, so a deep but strongly coloured ramp can
    // still count as light.
    return std::max({deepest.r, deepest.g, deepest.b}) > 0.31f;
}

ReliefLayer& form(Relief& relief, Shape shape, const Ramp& ramp, float bevel, float lift) {
    if (is_light(ramp)) return relief.shine(std::move(shape), ramp, bevel, lift);
    return relief.add(std::move(shape), ramp, bevel, lift, 0.3f);
}

Shape path(const std::vector<Vec2>& points, float radius_from, float radius_to) {
    // Needs at least two points. With three points and radii from 2 to 1, the pieces run from 2 to
    // 1.5 and from 1.5 to 1 and so meet without a step.
    auto pieces = static_cast<float>(points.size() - 1);
    Shape whole;
    for (std::size_t i = 1; i < points.size(); ++i) {
        float end = static_cast<float>(i) / pieces, start = end - 1 / pieces;
        Shape piece = limb(points[i - 1], points[i], qf::lerp(radius_from, radius_to, start),
                           qf::lerp(radius_from, radius_to, end));
        whole = whole ? both(whole, piece) : piece;
    }
    return whole;
}

Shape spikes(Vec2 center, int count, float outer, float inner, float degrees) {
    std::vector<Vec2> corners;
    // Even corners lie on the outer radius, odd ones on the inner. A count of 4 gives eight
    // corners, 45 degrees apart.
    for (int i = 0; i < 2 * count; ++i) {
        float angle = degrees * pi / 180 + pi * static_cast<float>(i) / static_cast<float>(count);
        corners.push_back(center + direction_at(angle) * (i % 2 ? inner : outer));
    }
    return polygon(corners);
}

Tone halves(float x, float lit, float shaded) {
    return [=](Vec2 p) { return p.x < x ? lit : shaded; };
}

Tone stripes(float width, float lit, float shaded) {
    // fmod takes the sign of its first argument, so the added 40 widths keep the bands regular for
    // points a little above y = 0.
    return [=](Vec2 p) { return std::fmod(p.y + 40 * width, width) < width / 2 ? lit : shaded; };
}

}
