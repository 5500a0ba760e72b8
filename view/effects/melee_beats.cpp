#include "view/effects/melee_beats.hpp"

#include "view/effects/cast_shapes.hpp"

namespace qf {

namespace {

using namespace cast_shapes;
using Kind = ClassCast::Kind;

struct Beat {
    Canvas& canvas;
    const ClassCast& cast;
    bool detail;
    float left = cast.left(), gone = 1 - left;
    float edge = std::max(cast.radius - 1, 0.9f * cast.radius);
    Color tint = cast.colour, pale = tint.mixed(Color(0xfff9ed), 0.82f);

    void draw_omnislash() const;
    void draw_sweep() const;
    void draw_charge() const;
    void draw_falling_bolt() const;
    void draw_burst() const;
    void draw_flame(Vec2 foot, Vec2 out, int number) const;
    void draw_stem() const;
    void draw_branch(Vec2 foot, bool first) const;
};

void Beat::draw_omnislash() const {
    draw_corridor(canvas, cast.start, cast.end, edge, tint.with_alpha(0.8f * left));
    if (cast.start == cast.end) return;
    const Vec2 way = cast.end - cast.start, aside = left_of(direction_of(way)) * edge;
    const std::array sword{cast.start, cast.start + 0.31f * way - 0.48f * aside,
                           cast.start + 0.69f * way - 0.82f * aside, cast.end,
                           cast.start + 0.58f * way + 0.57f * aside};
    canvas.polygon(sword, tint.with_alpha(0.44f * left));
    canvas.polyline(std::span(sword).first(4), pale.with_alpha(left * left), stroke(2));
    const Vec2 wake = lerp(cast.start, cast.end, gone);
    canvas.line(wake, lerp(wake, cast.end, 0.52f), pale.with_alpha(left * left), stroke(2));
}

void Beat::draw_sweep() const {
    const float heading = angle_of(cast.end - cast.start), half = cast.angle;
    cast_shapes::draw_sector(canvas, cast.start, edge, heading, half, tint.with_alpha(0.84f * left));
    std::array<Vec2, 15> crest;
    for (std::size_t i = 0; i < crest.size(); ++i) {
        const float share = static_cast<float>(i) / static_cast<float>(crest.size() - 1);
        crest[i] = cast.start + direction_at(heading + half * (2 * share - 1)) *
                                    (edge * (0.66f + 0.3f * std::sin(pi * share)));
    }
    canvas.polyline(crest, pale.with_alpha(left * left), stroke(3));
    constexpr int chips = 8;
    for (int i = 0; detail && i < chips; ++i) {
        const Vec2 out =
            direction_at(heading + half * (2 * (static_cast<float>(i) + 0.5f) / chips - 1)) * edge;
        const float far = 0.52f + 0.42f * gone;
        canvas.line(cast.start + out * (far - 0.13f), cast.start + out * far, tint.with_alpha(left),
                    stroke(2));
    }
}

void Beat::draw_charge() const {
    draw_edge(canvas, cast.start, edge, tint.with_alpha(0.62f), stroke(1.4f));
    draw_progress(canvas, cast.start, 0.91f * edge, gone, pale.with_alpha(0.9f), 2);
    for (int i = 0; i < (detail ? 4 : 2); ++i) {
        const Vec2 out = direction_at(pi / 4 + pi / 2 * static_cast<float>(i)) * edge;
        canvas.line(cast.start + 0.71f * out, cast.start + 0.88f * out, tint.with_alpha(0.8f), stroke(2));
    }
    if (tint.b > tint.r && gone > 0.64f) draw_falling_bolt();  // fire needs no sky
}

void Beat::draw_falling_bolt() const {
    const float fall = glm::smoothstep(0.64f, 1.0f, gone);
    const Vec2 tip = cast.start - Vec2(0, edge * (1.8f - 1.76f * fall)), tail = tip - Vec2(0, 0.47f * edge);
    const std::array bolt{tail, lerp(tail, tip, 0.42f) - Vec2(4, 0), lerp(tail, tip, 0.68f) + Vec2(3, 0),
                          tip};
    canvas.polyline(bolt, tint.with_alpha(0.38f * fall), stroke(7));
    canvas.polyline(bolt, pale.with_alpha(fall), stroke(1.8f));
}

void Beat::draw_burst() const {
    const bool storm = cast.kind == Kind::rune_storm;
    canvas.disk(cast.start, 0.86f * edge, tint.with_alpha(0.17f * left));
    if (left > 0.67f) draw_edge(canvas, cast.start, edge, tint.with_alpha(left), stroke(1.8f));
    canvas.ring(cast.start, edge * (0.24f + 0.71f * gone), pale.with_alpha(0.8f * left), stroke(2));
    if (storm) draw_stem();
    for (int i = 0; i < (detail ? 5 : 3); ++i) {
        const Vec2 out = direction_at(tau / 5 * static_cast<float>(i) + 0.4f);
        const Vec2 foot = cast.start + out * (edge * (0.28f + 0.62f * gone));
        if (!storm)
            draw_flame(foot, out, i);
        else if (i < (detail ? 3 : 1))
            draw_branch(foot, i == 0);
    }
}

void Beat::draw_flame(Vec2 foot, Vec2 out, int number) const {
    const Vec2 base = left_of(out) * (edge * (0.03f + 0.05f * left));
    const Vec2 up =
        (0.28f * out - Vec2(0, 0.72f)) * (edge * left * (0.4f + 0.17f * static_cast<float>(number % 3)));
    if (std::abs(base.x * up.y - base.y * up.x) > 0.01f)
        canvas.polygon(std::array{foot - base, foot + up, foot + base}, tint.with_alpha(left));
    canvas.line(foot, foot + 0.64f * up, pale.with_alpha(left), stroke(2));
}

void Beat::draw_stem() const {
    std::array<Vec2, 5> stem{{{-0.08f, -0.89f}, {0.03f, -0.63f}, {-0.06f, -0.41f}, {0.07f, -0.24f}, {0, 0}}};
    for (Vec2& point : stem) point = cast.start + point * edge;
    canvas.polyline(stem, tint.with_alpha(0.38f * left), stroke(8));
    canvas.polyline(stem, pale.with_alpha(left * left), stroke(2.4f));
}

void Beat::draw_branch(Vec2 foot, bool first) const {
    const Vec2 root = cast.start - Vec2(0, edge * (first ? 0.89f : 0.55f));
    const std::array branch{root, lerp(root, foot, 0.29f) - Vec2(0.09f * edge, 0),
                            lerp(root, foot, 0.53f) + Vec2(0.1f * edge, 0),
                            lerp(root, foot, 0.72f) - Vec2(0.07f * edge, 0), foot};
    canvas.polyline(branch, tint.with_alpha(0.65f * left), stroke(first ? 5 : 3));
    canvas.polyline(branch, pale.with_alpha(left * left), stroke(first ? 2 : 1));
}

}

void draw_melee_beat(Canvas& canvas, const ClassCast& cast, bool detail) {
    const Beat beat{canvas, cast, detail};
    switch (cast.kind) {
        case Kind::omnislash: return beat.draw_omnislash();
        case Kind::rune_sweep: return beat.draw_sweep();
        case Kind::rune_charge: return beat.draw_charge();
        default: return beat.draw_burst();
    }
}

}
