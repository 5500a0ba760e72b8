#include "view/effects/cast_shapes.hpp"

namespace qf::cast_shapes {

void draw_sector(Canvas& canvas, Vec2 at, float radius, float angle, float half_angle, Color ink) {
    canvas.arc(at, radius, angle - half_angle, angle + half_angle, ink, stroke(1.5f));
    for (float side : {-half_angle, half_angle})
        canvas.line(at, at + direction_at(angle + side) * radius, ink.with_alpha(0.55f * ink.a), stroke(1));
}

void draw_corridor(Canvas& canvas, Vec2 start, Vec2 end, float radius, Color ink) {
    constexpr Stroke edge = stroke(1.4f);
    const Vec2 way = end - start;
    if (glm::length(way) < 0.01f) return canvas.ring(start, radius, ink, edge);
    const float heading = angle_of(way);
    const Vec2 aside = left_of(direction_of(way)) * radius;
    for (Vec2 side : {aside, -aside}) canvas.line(start + side, end + side, ink, edge);
    canvas.arc(start, radius, heading + pi / 2, heading + 3 * pi / 2, ink, edge);
    canvas.arc(end, radius, heading - pi / 2, heading + pi / 2, ink, edge);
}

}
