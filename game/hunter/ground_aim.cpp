/*
 * Works out where a cast lands, which shape it has and where a body ends up when it moves.
 * resolve() limits a target to the reach and the bounds, and ground_points() spreads up to three
 * impacts around that point. shape() turns a skill's numbers from tiles and degrees into pixels
 * and radians, and project_dash_endpoint() takes its reach from such a geometry. The movement
 * functions ask WorldQueries where a step ends; project_walk() builds on project_move() and adds a
 * way around small obstacles.
 */
#include "game/hunter/ground_aim.hpp"

#include "game/skills/projectile_arcs.hpp"

#include <cmath>

namespace qf {

namespace {

Vec2 kept_in(Vec2 point, const Rect& bounds) { return glm::clamp(point, bounds.pos, bounds.end()); }
bool has_area(const Rect& bounds) { return bounds.size.x > 0 && bounds.size.y > 0; }

// The unit vector from `from` to `to`, or to the right if they are too close.
Vec2 heading(Vec2 from, Vec2 to, float closest = 0) {
    const Vec2 way = to - from;
    return glm::length(way) > closest ? direction_of(way) : Vec2(1, 0);
}

}

Vec2 ground_aim::resolve(Vec2 origin, Vec2 requested, float reach, const Rect& bounds) {
    const Vec2 way = requested - origin;
    const float distance = glm::length(way);
    // A target 300 pixels away with a reach of 100 is pulled back to a third of the way, in the
    // same direction. The bounds come last, so they win over the aim; an empty rectangle sets
    // none.
    const Vec2 point = distance > reach ? origin + way * (reach / distance) : requested;
    return has_area(bounds) ? kept_in(point, bounds) : point;
}

std::vector<Vec2> ground_aim::ground_points(Vec2 origin, Vec2 requested, float reach, int count,
                                            float spacing, const Rect& bounds) {
    // At first the side points lie across the aim: aiming right with a spacing of 40, they are 40
    // pixels above and below the centre.
    const Vec2 ahead = heading(origin, requested, 0.001f), side = Vec2(-ahead.y, ahead.x) * spacing;
    const Vec2 center = resolve(origin, requested, reach, bounds);
    Vec2 a = center + side, b = center - side;
    auto leaves = [&] { return kept_in(a, bounds) != a || kept_in(b, bounds) != b; };
    if (count > 1 && has_area(bounds) && leaves()) {
        a = center + Vec2(spacing, 0);
        b = center - Vec2(spacing, 0);
        // leaves() holds a and b by reference, so it now tests the horizontal pair. If that
        // doesn't fit either, one point goes sideways and one up or down, each toward the middle
        // of the bounds and then clamped into them.
        if (leaves()) {
            const Vec2 middle = bounds.center();
            a = kept_in(center + Vec2(center.x < middle.x ? spacing : -spacing, 0), bounds);
            b = kept_in(center + Vec2(0, center.y < middle.y ? spacing : -spacing), bounds);
        }
    }
    std::vector<Vec2> points{center, a, b};
    // The centre comes first, so a count of 1 keeps just that.
    points.resize(static_cast<std::size_t>(glm::clamp(count, 1, 3)));
    return points;
}

Vec2 ground_aim::projectile_heading(Vec2 hand, Vec2 target) { return heading(hand, target); }

bool ground_aim::is_targeted(SkillKind kind) { return kind != SkillKind::none && kind != SkillKind::buff; }

bool ground_aim::is_thrown(SkillKind kind) {
    switch (kind) {  // names all kinds, so that the compiler asks for a new one
        case SkillKind::ground_burst:
        case SkillKind::field: return true;
        case SkillKind::none:
        case SkillKind::melee_arc:
        case SkillKind::cone:
        case SkillKind::nova:
        case SkillKind::projectile:
        case SkillKind::chain:
        case SkillKind::dash_strike:
        case SkillKind::buff:
        case SkillKind::melee_sequence:
        case SkillKind::projectile_fan: break;
    }
    return false;
}

CastGeometry ground_aim::shape(const SkillDef& skill) {
    const SkillParams& params = skill.params;
    auto pixels = [&](Param key) { return skill.number(key) * tile_px; };
    // Halves the full angle: 90 degrees become about 0.785 radians to each side. Spreads take
    // twice this, the full angle in radians.
    auto half = [&](Param key) { return glm::radians(skill.number(key)) / 2; };

    CastGeometry shape{.kind = skill.kind, .pattern = params.pattern, .skill_id = skill.id};
    switch (skill.kind) {
        case SkillKind::none:
        // There is nothing to aim, so the result is a default geometry, without even the kind and
        // id set above.
        case SkillKind::buff: return {};
        case SkillKind::ground_burst:
            shape.reach = pixels(Param::range);
            shape.radius = pixels(Param::radius);
            shape.count = glm::clamp(static_cast<int>(skill.number(Param::count)), 1, 3);
            shape.spacing = pixels(Param::impact_spacing);
            break;
        case SkillKind::field:
            shape.reach = pixels(Param::range);
            shape.radius = pixels(Param::radius);
            shape.terrain_only = !params.terrain_cast.empty();
            break;
        case SkillKind::nova: shape.radius = pixels(Param::radius); break;
        case SkillKind::melee_arc:
        case SkillKind::cone:
            shape.reach = pixels(Param::reach);
            shape.radius = pixels(Param::radius);
            shape.half_arc = half(Param::arc_deg);
            shape.cut_half_arc = half(Param::cut_arc_deg);
            break;
        case SkillKind::chain:
            shape.reach = pixels(Param::range);
            shape.half_arc = half(Param::arc_deg);
            break;
        case SkillKind::projectile:
            // Speed times lifetime: 10 tiles a second for 1.5 seconds reach 15 tiles, in pixels.
            shape.reach = pixels(Param::speed) * skill.number(Param::lifetime);
            shape.count = projectile_arcs::primary_count(skill);
            shape.spread = 2 * half(Param::spread_deg);
            shape.muzzle_x = 8;
            shape.origin_y = -10;
            break;
        case SkillKind::projectile_fan:
            shape.reach = pixels(Param::range);
            shape.count = static_cast<int>(skill.number(Param::count));
            shape.spread = 2 * half(Param::arc_deg);
            shape.origin_y = -10;
            break;
        case SkillKind::dash_strike:
            shape.reach = pixels(Param::dist);
            shape.radius = pixels(Param::radius);
            break;
        case SkillKind::melee_sequence:
            shape.reach = pixels(Param::reach);
            shape.half_arc = half(Param::arc_deg);
            break;
    }
    return shape;
}

// A gate may close, or ground load late, where a hunter flies. Every way out is then allowed.
static bool may_fly(const WorldQueries& world, Vec2 from, Vec2 to) {
    // The second test asks whether `from` itself is blocked; only then may a blocked path be
    // flown.
    return !world.guarded_path_blocked(from, to) || world.guarded_path_blocked(from, from);
}

Vec2 project_move(const WorldQueries& world, Vec2 origin, Vec2 step, bool flying, bool can_swim) {
    // Flying is all or nothing, while a walk is cut into parts that each slide from where the last
    // one ended.
    if (flying) return may_fly(world, origin, origin + step) ? origin + step : origin;
    const int parts = WorldQueries::substep_count(glm::length(step));
    const Vec2 part = step / static_cast<float>(parts);
    for (int i = 0; i < parts; ++i) origin = world.slide_walkable(origin, origin + part, can_swim);
    return origin;
}

Vec2 project_walk(const WorldQueries& world, Vec2 origin, Vec2 step, bool can_swim) {
    constexpr float widest = 4;
    const Vec2 reached = project_move(world, origin, step, false, can_swim);
    if (reached != origin) return reached;
    const auto is_open = [&](Vec2 from, Vec2 to) { return world.slide_walkable(from, to, can_swim) == to; };
    const float pace = glm::length(step);
    // Tries 1 to 4 pixels aside, left before right, and takes the nearest spot from which the
    // whole step is free. The body moves there by no more than its pace: with a pace of 1.5 and an
    // opening 3 pixels away, it goes 1.5 now.
    for (float far = 1; far <= widest; ++far)
        for (const Vec2 aside : {left_of(step) / pace, -left_of(step) / pace}) {
            const Vec2 beside = origin + aside * far;
            if (is_open(origin, beside) && is_open(beside, beside + step))
                return origin + aside * std::min(pace, far);
        }
    return origin;
}

Vec2 stride_on_foot(const WorldQueries& world, Vec2 from, Vec2 step) {
    constexpr float crater_swim_speed = 0.55f;
    // A stride of 2 pixels shrinks to 1.1 while swimming in a crater.
    return world.ground_stride(from, step) * (world.is_crater_swimming(from) ? crater_swim_speed : 1);
}

std::optional<Vec2> project_dash_endpoint(const WorldQueries& world, Vec2 origin, Vec2 requested,
                                          const CastGeometry& geometry) {
    if (geometry.kind != SkillKind::dash_strike) return std::nullopt;
    // Splits the reach into dash_moves equal steps, each starting where the last one ended, so a
    // wall met early changes the rest of the path. A target at the origin dashes to the right.
    const Vec2 step = heading(origin, requested) * geometry.reach / static_cast<float>(dash_moves);
    for (int i = 0; i < dash_moves; ++i) origin = project_move(world, origin, step);
    return origin;
}

}
