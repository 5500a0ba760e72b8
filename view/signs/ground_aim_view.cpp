/*
 * Draws the aiming sign for one skill, and for a second one if both are thrown at a place. `draw`
 * loads a mark into the members with `take` and then picks a routine by the skill's kind; these
 * routines read the members, so `take` has to run before them. For thrown skills `landing` works
 * out one result that the stem, the mark and the key share. Areas and guide lines end in `area`,
 * which sends one quad to the aim program.
 */
#include "view/signs/ground_aim_view.hpp"

#include "view/kit/depths.hpp"
#include "view/kit/theme.hpp"
#include "view/signs/spell_mark.hpp"

namespace qf {

namespace {

constexpr Color range(0xa7b9c1), center(0xddf3f4), limit(0x99dfee), covered(0xa4dbe0);
constexpr float cooling_strength = 0.45f;
constexpr float smallest_sigil = 3;
// Skills whose area has no room for their mark show it behind the caster: its distance and radius.
constexpr float behind = 14, sigil_behind = 9;

// The largest mark that no edge of the overlapping impacts crosses.
float ground_mark_radius(const CastGeometry& shape) {
    // A neighbour's edge passes |radius - spacing| from this centre, and that of the next but one
    // |radius - 2 * spacing|. With radius 30 and spacing 20 both are 10, so the mark gets 10 - 2.5
    // = 7.5 pixels.
    const float spacing = std::abs(shape.spacing);
    float radius = shape.radius;
    if (shape.count > 1 && spacing > 0)
        radius = std::min({radius, std::abs(radius - spacing), std::abs(radius - 2 * spacing)});
    return glm::clamp(radius - 2.5f, 0.0f, 14.0f);
}

}

void GroundAimView::draw(Canvas& canvas, const AimMark& mark, const AimMark* other, const Rect& bounds) {
    auto scope = canvas.push();
    canvas.depth(depth::aim_marker);
    canvas_ = &canvas;
    bounds_ = bounds;
    take(mark, 1);
    switch (shape_.kind) {
        case SkillKind::ground_burst:
        case SkillKind::field: break;
        case SkillKind::nova: return draw_nova();
        case SkillKind::melee_arc:
        case SkillKind::cone: return draw_arc();
        case SkillKind::projectile:
        case SkillKind::projectile_fan: return draw_flight();
        case SkillKind::dash_strike: return draw_dash();
        case SkillKind::chain: return draw_chain();
        case SkillKind::melee_sequence: return draw_sequence();
        case SkillKind::none:
        case SkillKind::buff: return;
    }
    draw_impacts();
    draw_range();
    const Landing first = landing();
    draw_stem(first);
    draw_landing(first);
    if (!other || !ground_aim::is_thrown(other->preview.geometry.kind)) return;

    // Two skills that land in one place share a mark.
    constexpr float apart = 4;
    take(*other, 1);
    const Landing second = landing();
    if (glm::distance(first.at, second.at) < apart) return;
    // The second skill's area is fainter, at 0.7, or 0.7 * 0.45 = 0.315 while it cools. Its
    // landing mark is then drawn without that reduction.
    take(*other, 0.7f);
    draw_impacts();
    take(*other, 1);
    draw_landing(second);
    draw_key(second, second.at.x < first.at.x);
    // `draw_key` reads the key from `mark_`, so the first mark has to be taken again before its
    // key is written. With equal x the first key goes left and the second right, so they never
    // share a side.
    take(mark, 1);
    draw_key(first, first.at.x <= second.at.x);
}

void GroundAimView::take(const AimMark& mark, float strength) {
    mark_ = &mark;
    shape_ = mark.preview.geometry;
    origin_ = mark.preview.origin;
    request_ = mark.preview.requested;
    way_ = request_ == origin_ ? Vec2(1, 0) : direction_of(request_ - origin_);
    strength_ = strength * (mark.ready ? 1 : cooling_strength);
}

// --- skills that are thrown at a place ---

void GroundAimView::draw_impacts() const {
    const int count = shape_.spacing != 0 ? shape_.count : 1;
    const auto points =
        ground_aim::ground_points(origin_, request_, shape_.reach, count, shape_.spacing, bounds_);
    for (Vec2 at : points) disk(at, shape_.radius, !shape_.terrain_only);
    for (Vec2 flank : std::span(points).subspan(1)) sigil(flank, ground_mark_radius(shape_));
}

void GroundAimView::draw_range() {
    // Bounds without an area count as none: a square reaching 10000 pixels each way from the
    // origin takes their place. The edges are passed relative to the origin, as left, top, right
    // and bottom in a colour's four channels.
    const Rect room = bounds_.size.x > 0 && bounds_.size.y > 0 ? bounds_ : Rect{origin_ - 1e4f, Vec2(2e4f)};
    const Vec2 from = room.pos - origin_, to = room.end() - origin_;
    program_.set("room", Color(from.x, from.y, to.x, to.y));
    area({.kind = Area::ring, .at = origin_, .radius = shape_.reach}, false);
}

GroundAimView::Landing GroundAimView::landing() const {
    Landing found{.at = ground_aim::resolve(origin_, request_, shape_.reach, bounds_)};
    // A difference of up to one pixel counts as in reach. `beyond` then stays exactly zero, which
    // the colour here and the bar in `draw_landing` test for.
    if (glm::distance(request_, found.at) > 1) found.beyond = request_ - found.at;
    if (!mark_->sigil.empty()) found.mark_radius = ground_mark_radius(shape_);
    found.colour = (found.beyond == Vec2(0) ? center : limit).with_alpha(strength_);
    return found;
}

// A short line towards the requested place, if that is out of reach.
void GroundAimView::draw_stem(const Landing& landing) const {
    constexpr float longest = 25;
    // The line starts outside the mark and ends at most 25 pixels from the landing. With a mark of
    // radius 10 it runs from 12 to 25, and a request 13 pixels beyond gets none. In reach `to` is
    // 0, so the return also keeps a zero vector from `direction_of`.
    const float from = std::max(8.0f, landing.mark_radius + 2),
                to = std::min(glm::length(landing.beyond), longest);
    if (to <= from + 2) return;
    const Vec2 out = direction_of(landing.beyond);
    canvas_->line(landing.at + out * from, landing.at + out * to, sign_outline.with_alpha(0.85f * strength_),
                  {.width = 3});
    canvas_->line(landing.at + out * from, landing.at + out * to, limit.with_alpha(0.65f * strength_));
}

void GroundAimView::draw_landing(const Landing& landing) const {
    const bool styled = landing.mark_radius >= smallest_sigil;
    std::vector<Vec2> strokes;
    if (styled)
        draw_spell_mark(*canvas_, landing.at, landing.mark_radius, mark_->sigil, landing.colour);
    else
        for (Vec2 tip : {Vec2(-6, 0), Vec2(6, 0)})
            for (float y : {-4.0f, 4.0f})
                strokes.insert(strokes.end(), {landing.at + Vec2(tip.x / 3, y), landing.at + tip});
    if (landing.beyond != Vec2(0)) {
        const Vec2 out = direction_of(landing.beyond), across = Vec2(-out.y, out.x) * 3.5f,
                   bar = landing.at + out * (styled ? landing.mark_radius + 2 : 8);
        strokes.insert(strokes.end(), {bar - across, bar + across});
    }
    canvas_->segments(strokes, sign_outline.with_alpha(0.94f * landing.colour.a), {.width = 3.8f});
    canvas_->segments(strokes, landing.colour, {.width = 1.4f});
    if (mark_->ready) canvas_->disk(landing.at, 1, landing.colour);
}

void GroundAimView::draw_key(const Landing& landing, bool on_left) const {
    const float gap = std::max(8.0f, landing.mark_radius + 4);
    canvas_->text(mark_->key, landing.at + Vec2(on_left ? -gap : gap, 3),
                  {.size = theme::size_micro,
                   .color = landing.colour,
                   .outline = 2,
                   .outline_color = sign_outline.with_alpha(landing.colour.a),
                   .align = on_left ? Align::right : Align::left});
}

// --- skills that begin at the hunter ---

void GroundAimView::draw_nova() const {
    disk(origin_, shape_.radius);
    sigil(origin_, std::min(13.0f, shape_.radius - 2));
}

void GroundAimView::draw_arc() const {
    if (shape_.pattern == SkillPattern::line_strike)
        return lane(origin_, origin_ + way_ * shape_.reach, shape_.radius);
    if (shape_.pattern != SkillPattern::crosscut) {
        sector(way_, shape_.half_arc);
        return sector_sigil(way_, shape_.half_arc);
    }
    for (float side : {-1.0f, 1.0f})
        sector(Transform::turn(side * shape_.half_arc)(way_), shape_.cut_half_arc);
    sector_sigil(Transform::turn(-shape_.half_arc)(way_), shape_.cut_half_arc);
}

void GroundAimView::draw_chain() const {
    if (shape_.pattern == SkillPattern::fire_relay) {
        sector(way_, shape_.half_arc, false);
        return sector_sigil(way_, shape_.half_arc);
    }
    // The circle has the whole reach as its radius but lies half a reach ahead: with a reach of
    // 100 it extends 150 pixels forwards and 50 back.
    const Vec2 seeks = origin_ + way_ * (shape_.reach / 2);
    guide(origin_, seeks);
    disk(seeks, shape_.reach, false);
    sigil(seeks, std::min(12.0f, shape_.reach - 2));
}

void GroundAimView::draw_flight() const {
    const Vec2 hand = origin_ + Vec2(0, shape_.origin_y),
               heading = ground_aim::projectile_heading(hand, request_);
    const Vec2 muzzle = hand + heading * std::min(shape_.muzzle_x, glm::distance(hand, request_));
    for (int i = 0; i < shape_.count; ++i) {
        // Shares run from -0.5 to 0.5, so `spread` is the angle between the outermost paths: three
        // shots turn by -spread/2, 0 and spread/2. A single shot flies straight, which also avoids
        // a division by zero.
        const float share =
            shape_.count > 1 ? static_cast<float>(i) / static_cast<float>(shape_.count - 1) - 0.5f : 0;
        guide(muzzle, muzzle + Transform::turn(shape_.spread * share)(heading) * shape_.reach);
    }
    sigil(muzzle - heading * behind, sigil_behind);
}

void GroundAimView::draw_dash() const {
    const std::optional<Vec2> end = mark_->preview.endpoint;
    // A dash with a known end covers the whole lane, whereas a leap covers only the disk where it
    // ends. Without an end the guide shows the full reach, and the mark goes behind the hunter.
    if (end && shape_.pattern != SkillPattern::leap_slam) return lane(origin_, *end, shape_.radius);
    guide(origin_, end.value_or(origin_ + way_ * shape_.reach));
    if (!end) return sigil(origin_ - way_ * behind, sigil_behind);
    disk(*end, shape_.radius);
    sigil(*end, std::min(13.0f, shape_.radius - 2));
}

void GroundAimView::draw_sequence() const {
    if (shape_.pattern == SkillPattern::runic_combo) {
        const Vec2 first_blow = Transform::turn(-0.26f)(way_);
        sector(first_blow, shape_.half_arc);
        return sector_sigil(first_blow, shape_.half_arc);
    }
    guide(origin_, origin_ + way_ * shape_.reach);
    sigil(origin_ - way_ * behind, sigil_behind);
}

// --- shapes ---

void GroundAimView::disk(Vec2 middle, float radius, bool footprint) const {
    if (radius > 0) area({.kind = Area::disk, .at = middle, .radius = radius}, footprint);
}

void GroundAimView::sector(Vec2 way, float half_angle, bool footprint) const {
    if (footprint && half_angle >= pi) return disk(origin_, shape_.reach);
    area({.kind = Area::sector,
          .at = origin_,
          .radius = shape_.reach,
          .heading = angle_of(way),
          .extent = half_angle},
         footprint);
}

void GroundAimView::sector_sigil(Vec2 way, float half_angle) const {
    // The distance from the middle of the reach to the sector's straight sides. With a reach of 40
    // and a half angle of pi/6 it is 20 * 0.5 = 10, which gives a mark of radius 8. Past pi/2 the
    // sine would shrink again although the sector widens, hence the limit.
    const float across = shape_.reach / 2 * std::sin(std::min(half_angle, pi / 2));
    sigil(origin_ + way * (shape_.reach / 2), std::min(12.0f, across - 2));
}

void GroundAimView::lane(Vec2 from, Vec2 to, float half_width) const {
    if (half_width <= 0) return guide(from, to);
    area({.kind = Area::lane,
          .at = from,
          .radius = half_width,
          .heading = angle_of(to - from),
          .extent = glm::distance(from, to)},
         true);
    sigil(lerp(from, to, 0.5f), std::min(12.0f, half_width - 2));
}

void GroundAimView::guide(Vec2 from, Vec2 to) const {
    area({.kind = Area::guide, .at = from, .heading = angle_of(to - from), .extent = glm::distance(from, to)},
         false);
}

void GroundAimView::area(const Area& area, bool footprint) const {
    const bool long_one = area.kind == Area::lane || area.kind == Area::guide;
    // The square has to hold the shape whichever way it is turned, so the length of a lane or
    // guide counts in both directions: half width 10 and length 60 give 2 * (10 + 60 + 2) = 144. A
    // sector's `extent` is an angle and stays out.
    const float box = 2 * (area.radius + (long_one ? area.extent : 0) + 2);
    const Color line = footprint                  ? covered.with_alpha(0.84f * strength_)
                       : area.kind == Area::guide ? range.with_alpha(0.9f * strength_)
                                                  : range.with_alpha(0.7f * strength_);
    // aim.frag receives the values in this order and the kind as a number, so neither the order
    // nor the enumerators of `Area::Kind` can change here alone.
    const Quad quad{Transform::move(area.at) * Transform::scale(Vec2(box)),
                    line,
                    {static_cast<float>(area.kind), area.radius, area.heading, area.extent,
                     footprint ? 1.0f : 0.0f, strength_, 0, box}};
    canvas_->quads(program_, std::span(&quad, 1));
}

// Callers pass radii such as `radius - 2` unchecked; those that come out too small or negative are
// dropped here.
void GroundAimView::sigil(Vec2 at, float radius) const {
    if (radius >= smallest_sigil)
        draw_spell_mark(*canvas_, at, radius, mark_->sigil, center.with_alpha(0.78f * strength_));
}

}
