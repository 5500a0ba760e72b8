#pragma once

#include "game/skills/skill_def.hpp"
#include "game/stage/world_queries.hpp"

#include <optional>
#include <vector>

// Where skills land. Whoever casts, previews or asks for a cast goes by these rules, so a spell strikes
// exactly what its preview showed.
namespace qf {

// What a skill will cover, in pixels and radians: all that a preview needs, also on a guest's machine.
struct CastGeometry {
    SkillKind kind = SkillKind::none;  // none: nothing to preview
    std::optional<SkillPattern> pattern;
    std::string skill_id;
    float reach = 0, radius = 0;
    float half_arc = 0, cut_half_arc = 0;
    int count = 1;
    float spacing = 0, spread = 0;     // between impacts; the whole angle of a fan
    float muzzle_x = 0, origin_y = 0;  // where shots leave, counted from the feet
    bool terrain_only = false;
    bool fixed_lead = false;  // guides begin at the full muzzle offset

    explicit operator bool() const { return kind != SkillKind::none; }
    bool operator==(const CastGeometry&) const = default;
    FIELDS(kind, pattern, skill_id, reach, radius, half_arc, cut_half_arc, count, spacing, spread, muzzle_x,
           origin_y, terrain_only, fixed_lead)
};

namespace GroundAim {

// Bounds without an area bound nothing.
Vec2 resolve(Vec2 origin, Vec2 requested, float reach, const Rect& bounds = {});
std::vector<Vec2> ground_points(Vec2 origin, Vec2 requested, float reach, int count, float spacing,
                                const Rect& bounds = {});
Vec2 projectile_heading(Vec2 hand, Vec2 target);

bool is_targeted(SkillKind kind);  // waits for an aim
bool is_thrown(SkillKind kind);    // lands where it is aimed, as far as it reaches
CastGeometry shape(const SkillDef& skill);

}

// Where a step ends: at its target, along what is in the way, or where it began.
Vec2 _project_move(const WorldQueries& world, Vec2 origin, Vec2 step, bool flying = false,
                   bool can_swim = false);

// How far a step on foot gets: less uphill, and through deep water.
Vec2 stride_on_foot(const WorldQueries& world, Vec2 from, Vec2 step);

// Where a dash will stop; nothing for what is no dash.
std::optional<Vec2> project_dash_endpoint(const WorldQueries& world, Vec2 origin, Vec2 requested,
                                          const CastGeometry& geometry);
inline constexpr int dash_moves = 8;

}
