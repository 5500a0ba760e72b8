#include "view/effects/ground_aim_view.hpp"

#include "view/kit/depths.hpp"

namespace qf {

namespace {

constexpr int segments = 64;
constexpr Color backing(0x131b24), range(0xa7b9c1), center(0xddf3f4), limit(0x99dfee), area(0xa4dbe0);
constexpr float shadow_alpha = 0.82f, fill_alpha = 0.07f, edge_alpha = 0.84f, range_alpha = 0.58f;
constexpr float cooling_strength = 0.45f;

void add_arc(std::vector<Vec2>& points, Vec2 middle, float radius, float from, float to, int steps) {
    for (int i = 0; i <= steps; ++i)
        points.push_back(middle +
                         direction_at(lerp(from, to, static_cast<float>(i) / static_cast<float>(steps))) *
                             radius);
}

}

void GroundAimView::draw(Canvas& canvas, const CastPreview& preview, bool ready) {
    auto scope = canvas.push();
    canvas.depth(depth::aim_marker);
    canvas_ = &canvas;
    shape_ = preview.geometry;
    origin_ = preview.origin;
    request_ = preview.requested;
    way_ = request_ == origin_ ? Vec2(1, 0) : direction_of(request_ - origin_);
    strength_ = ready ? 1 : cooling_strength;
    switch (shape_.kind) {
        case SkillKind::ground_burst:
        case SkillKind::field: return draw_ground(preview);
        case SkillKind::nova: return disk(origin_, shape_.radius);
        case SkillKind::melee_arc:
        case SkillKind::cone: return draw_arc();
        case SkillKind::projectile:
        case SkillKind::projectile_fan: return draw_flight();
        case SkillKind::dash_strike: return draw_dash(preview);
        case SkillKind::chain:
            if (shape_.pattern == "fire_relay") return sector(way_, shape_.half_arc, false);
            guide(origin_, origin_ + way_ * (shape_.reach / 2));
            return disk(origin_ + way_ * (shape_.reach / 2), shape_.reach, false);
        case SkillKind::melee_sequence:
            if (shape_.pattern == "runic_combo")
                return sector(Transform::turn(-0.26f)(way_), shape_.half_arc);
            return guide(origin_, origin_ + way_ * shape_.reach);
        default: return;
    }
}

// --- by kind ---

void GroundAimView::draw_ground(const CastPreview& preview) {
    const int count = shape_.spacing != 0 ? shape_.count : 1;
    for (Vec2 at : GroundAim::ground_points(origin_, request_, shape_.reach, count, shape_.spacing))
        disk(at, shape_.radius, !shape_.terrain_only);

    std::vector<Vec2> ring;
    add_arc(ring, origin_, shape_.reach, 0, tau, segments);
    canvas_->polyline(ring, backing.with_alpha(0.72f * strength_), {.width = 2.4f});
    canvas_->polyline(ring, range.with_alpha(range_alpha * strength_), {.width = 1});

    const Vec2 at = GroundAim::resolve(origin_, request_, shape_.reach), beyond = preview.requested - at;
    const bool over = glm::length(beyond) > 1;
    constexpr float stem_from = 8, longest_stem = 25;
    const float stem = std::min(glm::length(beyond), longest_stem);
    const Vec2 outward = over ? direction_of(beyond) : Vec2(0);
    if (over && stem > stem_from + 2) {
        canvas_->line(at + outward * stem_from, at + outward * stem, backing.with_alpha(0.85f * strength_),
                      {.width = 3});
        canvas_->line(at + outward * stem_from, at + outward * stem, limit.with_alpha(0.65f * strength_));
    }
    middle_mark(at, (over ? limit : center).with_alpha(strength_), strength_ == 1, outward);
}

void GroundAimView::draw_arc() {
    if (shape_.pattern == "line_strike")
        return capsule(origin_, origin_ + way_ * shape_.reach, shape_.radius);
    if (shape_.pattern != "crosscut") return sector(way_, shape_.half_arc);
    for (float side : {-1.0f, 1.0f})
        sector(Transform::turn(side * shape_.half_arc)(way_), shape_.cut_half_arc);
}

void GroundAimView::draw_flight() {
    const Vec2 hand = origin_ + Vec2(0, shape_.origin_y),
               heading = GroundAim::projectile_heading(hand, request_);
    const float lead =
        shape_.fixed_lead ? shape_.muzzle_x : std::min(shape_.muzzle_x, glm::distance(hand, request_));
    const Vec2 muzzle = hand + heading * lead;
    for (int i = 0; i < shape_.count; ++i) {
        const float share =
            shape_.count > 1 ? static_cast<float>(i) / static_cast<float>(shape_.count - 1) - 0.5f : 0;
        guide(muzzle, muzzle + Transform::turn(shape_.spread * share)(heading) * shape_.reach);
    }
}

void GroundAimView::draw_dash(const CastPreview& preview) {
    if (!preview.endpoint) return guide(origin_, origin_ + way_ * shape_.reach);
    if (shape_.pattern != "leap_slam") return capsule(origin_, *preview.endpoint, shape_.radius);
    guide(origin_, *preview.endpoint);
    disk(*preview.endpoint, shape_.radius);
}

// --- shapes: each line has a dark one under it, so that it reads on any ground ---

void GroundAimView::disk(Vec2 middle, float radius, bool footprint) {
    if (radius <= 0) return;
    std::vector<Vec2> points;
    add_arc(points, middle, radius, 0, tau, segments);
    outline(points, footprint);
}

void GroundAimView::sector(Vec2 way, float half_angle, bool footprint) {
    if (footprint && half_angle >= pi) return disk(origin_, shape_.reach);
    std::vector<Vec2> points{origin_};
    const float middle = angle_of(way);
    const int steps = std::max(1, static_cast<int>(std::ceil(segments * half_angle / pi)));
    add_arc(points, origin_, shape_.reach, middle - half_angle, middle + half_angle, steps);
    points.push_back(origin_);
    outline(points, footprint);
}

void GroundAimView::capsule(Vec2 from, Vec2 to, float half_width) {
    if (half_width <= 0) return guide(from, to);
    if (glm::distance(from, to) < 0.01f) return disk(from, half_width);
    const float angle = angle_of(to - from);
    std::vector<Vec2> points;
    add_arc(points, to, half_width, angle - pi / 2, angle + pi / 2, segments / 2);
    add_arc(points, from, half_width, angle + pi / 2, angle + 3 * pi / 2, segments / 2);
    points.push_back(points.front());
    outline(points, true);
}

void GroundAimView::outline(std::span<const Vec2> points, bool footprint) {
    if (footprint) canvas_->polygon(points.first(points.size() - 1), area.with_alpha(fill_alpha * strength_));
    canvas_->polyline(points, backing.with_alpha(shadow_alpha * strength_), {.width = 2.8f});
    const Color edge =
        footprint ? area.with_alpha(edge_alpha * strength_) : range.with_alpha(range_alpha * strength_);
    canvas_->polyline(points, edge, {.width = 1.2f});
}

void GroundAimView::guide(Vec2 from, Vec2 to) {
    constexpr float dash = 5;
    const float length = glm::distance(from, to);
    const Vec2 way = direction_of(to - from);
    std::vector<Vec2> dashes;
    for (float at = 0; at < length; at += 2 * dash) {
        dashes.push_back(from + way * at);
        dashes.push_back(from + way * std::min(at + dash, length));
    }
    canvas_->segments(dashes, backing.with_alpha(0.75f * strength_), {.width = 2.4f});
    canvas_->segments(dashes, range.with_alpha(0.7f * strength_), {.width = 1});
}

void GroundAimView::middle_mark(Vec2 at, Color colour, bool ready, Vec2 outward) {
    std::vector<Vec2> strokes;
    for (float side : {-1.0f, 1.0f})
        for (float y : {-4.0f, 4.0f}) {
            strokes.push_back(at + Vec2(2 * side, y));
            strokes.push_back(at + Vec2(6 * side, 0));
        }
    if (outward != Vec2(0)) {
        const Vec2 across = Vec2(-outward.y, outward.x) * 3.5f;
        strokes.push_back(at + outward * 8.0f - across);
        strokes.push_back(at + outward * 8.0f + across);
    }
    canvas_->segments(strokes, backing.with_alpha(0.94f * colour.a), {.width = 3.8f});
    canvas_->segments(strokes, colour, {.width = 1.4f});
    if (ready) canvas_->disk(at, 1, colour);
}

}
