#include "view/effects/cast_shapes.hpp"

#include <array>

namespace qf::cast_shapes {

void draw_dash(Canvas& canvas, Vec2 at, float radius, int number, Color ink, Stroke stroke) {
    constexpr float half_dash = tau / 22;
    const float middle = tau / dashes * static_cast<float>(number) - pi / 2;
    canvas.arc(at, radius, middle - half_dash, middle + half_dash, ink, stroke);
}

void draw_edge(Canvas& canvas, Vec2 at, float radius, Color ink, Stroke stroke) {
    for (int i = 0; i < dashes; ++i) draw_dash(canvas, at, radius, i, ink, stroke);
}

void draw_sector(Canvas& canvas, Vec2 at, float radius, float angle, float half_angle, Color ink) {
    canvas.arc(at, radius, angle - half_angle, angle + half_angle, ink, stroke(1.5f));
    for (float side : {-half_angle, half_angle})
        canvas.line(at + direction_at(angle + side) * (0.3f * radius),
                    at + direction_at(angle + side) * (0.85f * radius), ink.with_alpha(0.55f * ink.a),
                    stroke(1));
}

void draw_corridor(Canvas& canvas, Vec2 start, Vec2 end, float radius, Color ink) {
    constexpr Stroke edge = stroke(1.4f);
    const Vec2 way = end - start;
    if (glm::length(way) < 0.01f) return draw_edge(canvas, start, radius, ink, edge);
    const float heading = angle_of(way);
    const Vec2 aside = left_of(direction_of(way)) * radius;
    for (Vec2 side : {aside, -aside})
        for (float from : {0.0f, 0.55f})
            canvas.line(side + start + from * way, side + start + (from + 0.45f) * way, ink, edge);
    constexpr float half_cap = 0.36f * pi;
    canvas.arc(start, radius, heading + pi - half_cap, heading + pi + half_cap, ink, edge);
    canvas.arc(end, radius, heading - half_cap, heading + half_cap, ink, edge);
}

}
