/*
 * Paints a menu background in layers: the tinted landscape, a dark sheet that leaves a strip free
 * on either side, then four corner brackets and a rail at each side. Everything is placed from the
 * given rectangle, so the frame follows its size.
 */
#include "screens/panels/world_frame.hpp"

#include "engine/canvas/canvas.hpp"
#include "view/kit/theme.hpp"

namespace qf {

using namespace theme;

static void draw_landscape(Canvas& canvas, const Picture& landscape, Color light, Rect at) {
    constexpr float strip = 54;  // the visible part on either side
    // The larger ratio makes the picture cover the whole area without distortion. A 1000×500
    // landscape in 640×360 has the ratios 0.64 and 0.72; it is drawn at 720×360, and the clip cuts
    // 40 from each side.
    const float scale = std::max(at.size.x / landscape.size.x, at.size.y / landscape.size.y);
    const Vec2 size = landscape.size * scale;
    auto scope = canvas.push();
    canvas.clip(at);
    canvas.draw(landscape, {at.center() - size * 0.5f, size}, light);
    canvas.rect({at.pos + Vec2(strip, 0), at.size - Vec2(2 * strip, 0)}, recess.with_alpha(0.83f));
}

static void draw_corner(Canvas& canvas, Vec2 corner, Vec2 inwards) {
    auto bracket = [&](Vec2 from, Vec2 length, Color color) {
        canvas.line(from, from + Vec2(length.x * inwards.x, 0), color);
        canvas.line(from, from + Vec2(0, length.y * inwards.y), color);
    };
    bracket(corner, {38, 30}, panel_border);
    bracket(corner + 3.0f * inwards, {14, 14}, ember_dim);
}

static void draw_rail(Canvas& canvas, Vec2 center) {
    constexpr float near = 26, far = 88;
    constexpr std::array<Vec2, 4> diamond{Vec2(0, -15), {9, 0}, {0, 15}, {-9, 0}};
    for (float side : {-1.0f, 1.0f})
        canvas.line(center + Vec2(0, side * near), center + Vec2(0, side * far), panel_border);
    auto scope = canvas.push();
    canvas.transform(Transform::move(center));
    canvas.polyline(diamond, darkened(ember_dim, 0.25f), {}, true);
    canvas.rect({{-1, -1}, {2, 2}}, gold);
}

void WorldFrame::draw(Canvas& canvas, Rect at) const {
    constexpr float edge = 8, rail = 32;
    draw_landscape(canvas, picture(landscape_), light_, at);
    const Rect frame = at.grown(-edge);
    // Each side is a corner in units of the frame, and 1 - 2 * side turns it inwards: (0, 0) gives
    // (1, 1), (1, 0) gives (-1, 1).
    for (Vec2 side : {Vec2(0, 0), Vec2(1, 0), Vec2(0, 1), Vec2(1, 1)})
        draw_corner(canvas, frame.pos + frame.size * side, Vec2(1) - 2.0f * side);
    draw_rail(canvas, {at.pos.x + rail, at.center().y});
    draw_rail(canvas, {at.end().x - rail, at.center().y});
}

}
