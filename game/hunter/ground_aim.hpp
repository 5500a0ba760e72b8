#pragma once

#include "game/skills/skill_def.hpp"
#include "game/stage/world_queries.hpp"

#include <optional>
#include <vector>

// Where skills land. Casts, previews and requests all use these rules, so a spell strikes exactly what its
// preview showed.
namespace qf {

// What a skill will cover, in pixels and radians: everything that a preview needs, also on a guest's machine.
struct CastGeometry {
    static constexpr float farthest = 4096;  // limited because casts and previews step along their way

    SkillKind kind = SkillKind::none;  // none: nothing to preview
    std::optional<SkillPattern> pattern;
    std::string skill_id;
    float reach = 0, radius = 0;
    float half_arc = 0, cut_half_arc = 0;
    int count = 1;
    float spacing = 0, spread = 0;     // between impacts; the whole angle of a fan
    float muzzle_x = 0, origin_y = 0;  // where shots start, relative to the feet
    bool terrain_only = false;

    explicit operator bool() const { return kind != SkillKind::none; }
    bool operator==(const CastGeometry&) const = default;
    static void fields(auto& field, auto& shape) {
        constexpr Between way = between(0, farthest);
        field("kind", shape.kind);
        field("pattern", shape.pattern);
        field("skill_id", shape.skill_id);
        field("reach", shape.reach, way);
        field("radius", shape.radius, way);
        field("half_arc", shape.half_arc);
        field("cut_half_arc", shape.cut_half_arc);
        field("count", shape.count, between(0, 64));
        field("spacing", shape.spacing);
        field("spread", shape.spread);
        field("muzzle_x", shape.muzzle_x);
        field("origin_y", shape.origin_y);
        field("terrain_only", shape.terrain_only);
    }
};

namespace ground_aim {

// Bounds without an area are ignored.
Vec2 resolve(Vec2 origin, Vec2 requested, float reach, const Rect& bounds = {});
std::vector<Vec2> ground_points(Vec2 origin, Vec2 requested, float reach, int count, float spacing,
                                const Rect& bounds = {});
Vec2 projectile_heading(Vec2 hand, Vec2 target);

bool is_targeted(SkillKind kind);  // waits for an aim
bool is_thrown(SkillKind kind);    // lands where it is aimed, within its reach
CastGeometry shape(const SkillDef& skill);

}

// Returns where a step ends: at its target, beside the obstacle it slides along, or where it began.
Vec2 project_move(const WorldQueries& world, Vec2 origin, Vec2 step, bool flying = false,
                  bool can_swim = false);

// The same on foot. A hunter who misses a passage by a few pixels slips past its corner.
Vec2 project_walk(const WorldQueries& world, Vec2 origin, Vec2 step, bool can_swim);

// How far a step on foot gets: less uphill and in deep water.
Vec2 stride_on_foot(const WorldQueries& world, Vec2 from, Vec2 step);

// Returns where a dash will stop, or nothing if the skill is no dash.
std::optional<Vec2> project_dash_endpoint(const WorldQueries& world, Vec2 origin, Vec2 requested,
                                          const CastGeometry& geometry);
inline constexpr int dash_moves = 8;

}
