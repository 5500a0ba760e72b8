#include "view/effects/class_cast_fx.hpp"

#include "view/effects/cast_shapes.hpp"
#include "view/effects/reaper_fx.hpp"
#include "view/kit/depths.hpp"

namespace qf {

namespace {

using namespace cast_shapes;
using Kind = ClassCast::Kind;

Color ink_of(const ClassCast& cast) { return cast.colour.with_alpha(0.95f * cast.left()); }
Color glint_of(const ClassCast& cast) {
    return toward_white(cast.colour, 0.7f).with_alpha(cast.left() * cast.left());
}

// --- along a lane ---

struct Lane {
    Vec2 start, end, ahead, aside;  // ahead: one pixel long; aside: as long as the radius
    Vec2 at(float share) const { return lerp(start, end, share); }
};

void draw_teeth(Canvas& canvas, const ClassCast& cast, const Lane& lane) {
    for (int i = 0; i < 5; ++i) {
        const Vec2 at = lane.at((static_cast<float>(i) + 0.5f) / 5), out = i % 2 ? lane.aside : -lane.aside;
        canvas.polygon(std::array{at - 4.0f * lane.ahead, at + 5.0f * lane.ahead,
                                  at + (0.55f + 0.35f * std::cos(pi * cast.left())) * out},
                       glint_of(cast));
    }
}

void draw_cracks(Canvas& canvas, const ClassCast& cast, const Lane& lane) {
    canvas.line(lane.start, lane.end, glint_of(cast), stroke(3));
    for (int i = 0; i < 6; ++i) {
        const Vec2 at = lane.at((static_cast<float>(i) + 0.5f) / 6), out = i % 2 ? -lane.aside : lane.aside;
        canvas.polyline(
            std::array{at - 4.0f * lane.ahead, at + 0.52f * out, at + 6.0f * lane.ahead + 0.9f * out},
            ink_of(cast), stroke(2));
    }
}

void draw_waves(Canvas& canvas, const ClassCast& cast, const Lane& lane) {
    const float heading = angle_of(lane.ahead);
    for (float i = 0; i < 3; ++i)
        canvas.arc(lane.at(glm::clamp(1 - 1.3f * cast.left() + 0.25f * i, 0.0f, 1.0f)),
                   cast.radius * (0.55f + 0.15f * i), heading - pi / 2, heading + pi / 2, glint_of(cast),
                   stroke(3));
}

void draw_storm(Canvas& canvas, const ClassCast& cast, const Lane& lane) {
    std::array<Vec2, 11> bolt;
    for (std::size_t i = 0; i < bolt.size(); ++i) {
        const float side = i == 0 || i == 10 ? 0 : i % 2 ? 1.0f : -1.0f;
        bolt[i] = lane.at(static_cast<float>(i) / 10) + 0.52f * cast.left() * side * lane.aside;
    }
    canvas.polyline(bolt, glint_of(cast), stroke(3));
}

void draw_lane(Canvas& canvas, const ClassCast& cast) {
    const Vec2 ahead = direction_of(cast.end - cast.start);
    const Lane lane{cast.start, cast.end, ahead, left_of(ahead) * cast.radius};
    draw_corridor(canvas, cast.start, cast.end, cast.radius, ink_of(cast));
    if (cast.kind == Kind::line_strike) draw_teeth(canvas, cast, lane);
    if (cast.kind == Kind::fault_line) draw_cracks(canvas, cast, lane);
    if (cast.kind == Kind::tidal_wave) draw_waves(canvas, cast, lane);
    if (cast.kind == Kind::storm_line) draw_storm(canvas, cast, lane);
}

// --- links ---

void draw_relay(Canvas& canvas, const ClassCast& cast) {
    const std::span<const Vec2> points = cast.contacts;
    const float come = 1 - cast.left() * cast.left();
    for (std::size_t i = 1; i < points.size(); ++i) {
        const Vec2 from = points[i - 1], to = points[i], spark = lerp(from, to, come);
        canvas.line(from, to, ink_of(cast), stroke(2));
        canvas.line(lerp(spark, from, 0.22f), spark, glint_of(cast), stroke(3));
        if (cast.kind != Kind::veil_relay) continue;
        const Vec2 across = left_of(direction_of(to - from)) * (7 * cast.left());
        canvas.line(to - across, to + across, glint_of(cast), stroke(2));
    }
}

std::array<Vec2, 6> zigzag(Vec2 from, Vec2 to) {
    const Vec2 way = to - from;
    const Vec2 aside = left_of(direction_of(way)) * std::min(5.0f, 0.12f * glm::length(way));
    return {from,
            from + 0.26f * way + aside,
            from + 0.43f * way - 0.7f * aside,
            from + 0.67f * way + 0.55f * aside,
            from + 0.85f * way - 0.3f * aside,
            to};
}

void draw_sparks(Canvas& canvas, const ClassCast& cast, bool detail) {
    const std::span<const Vec2> ends = cast.contacts;
    const float left = cast.left();
    for (std::size_t i = 0; i + 1 < ends.size(); i += 2) {
        const auto link = zigzag(ends[i], ends[i + 1]);
        if (detail) canvas.polyline(link, cast.colour.with_alpha(0.65f * left), stroke(3));
        canvas.polyline(link, toward_white(cast.colour, 0.78f).with_alpha(left), stroke(1));
        canvas.disk(ends[i + 1], 1.5f + left, cast.colour.with_alpha(left));
    }
}

// --- charges, and the blow of a mount ---

void draw_charge(Canvas& canvas, const ClassCast& cast) {
    const float edge = cast.radius - 0.9f;
    draw_edge(canvas, cast.start, edge, cast.colour.with_alpha(0.66f), stroke(1));
    draw_progress(canvas, cast.start, 0.88f * edge, 1 - cast.left(), cast.colour.with_alpha(0.9f), 1.6f);
}

void draw_mount_impact(Canvas& canvas, const ClassCast& cast, bool detail) {
    const float edge = cast.radius - 1.5f, left = cast.left();
    canvas.disk(cast.start, edge, cast.colour.with_alpha(0.16f * left * left));
    if (left > 0.53f) draw_edge(canvas, cast.start, edge, glint_of(cast).with_alpha(left), stroke(2));
    canvas.ring(cast.start, edge * (0.94f - 0.56f * left * left), ink_of(cast), stroke(1.6f));
    for (int i = 0; detail && i < 8; ++i) {
        const float angle = tau / 8 * static_cast<float>(i) + 0.13f;
        canvas.line(cast.start + direction_at(angle) * (edge * (0.86f - 0.57f * left)),
                    cast.start + direction_at(angle + 0.19f * left) * (edge * (0.96f - 0.46f * left)),
                    glint_of(cast), stroke(1.6f));
    }
}

void draw_cast(Canvas& canvas, const ClassCast& cast, bool detail) {
    const float heading = angle_of(cast.end - cast.start);
    switch (cast.kind) {
        case Kind::circle: return draw_edge(canvas, cast.start, cast.radius, ink_of(cast), stroke(1.4f));
        case Kind::sector:
            return draw_sector(canvas, cast.start, cast.radius, heading, cast.angle, ink_of(cast));
        case Kind::dash: return draw_corridor(canvas, cast.start, cast.end, cast.radius, ink_of(cast));
        case Kind::line_strike:
        case Kind::fault_line:
        case Kind::tidal_wave:
        case Kind::storm_line: return draw_lane(canvas, cast);
        case Kind::fire_relay:
        case Kind::veil_relay: return draw_relay(canvas, cast);
        case Kind::spark_links: return draw_sparks(canvas, cast, detail);
        case Kind::reaper_sweep:
            return reaper_fx::draw_sweep(canvas, {cast.start, cast.end, cast.radius, cast.angle, cast.left()},
                                         detail);
        case Kind::reaper_charge:
        case Kind::mount_charge: return draw_charge(canvas, cast);
        case Kind::mount_impact: return draw_mount_impact(canvas, cast, detail);
    }
}

}

void ClassCastFx::emit_cast(const ClassCast& cast) {
    if (cast.kind == Kind::mount_impact) end_charge_of(cast.who);
    if (cast.life > 0) casts_.add(cast);
}

void ClassCastFx::end_charge_of(BodyId who) {
    for (ClassCast& cast : casts_.live())
        if (cast.kind == Kind::mount_charge && cast.who == who) cast.life = 0;
}

bool ClassCast::is_below_bodies() const {
    switch (kind) {
        case Kind::circle:
        case Kind::reaper_charge:
        case Kind::mount_charge:
        case Kind::mount_impact: return true;
        default: return false;
    }
}

void ClassCastFx::draw(Canvas& canvas, bool detail) const {
    auto scope = canvas.push();
    for (const ClassCast& cast : casts_.live()) {
        canvas.depth(cast.is_below_bodies() ? depth::stone_impacts : depth::effects);
        draw_cast(canvas, cast, detail);
    }
}

}
