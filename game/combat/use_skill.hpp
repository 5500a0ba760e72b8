#pragma once

#include "game/skills/skill_def.hpp"
#include "game/stage/happenings.hpp"
#include "game/stage/hit.hpp"

namespace qf {

class Hunter;

// Casts a skill now, towards a point in the world. Returns false if it is refused; nothing is spent then.
bool use_skill(Hunter& hunter, const SkillDef& skill, Vec2 at);

// Applies one hit of a skill to a body: statuses that the body has may strengthen it, and it leaves the
// skill's own, except `passed_over`, the mark that this cast consumes.
void skill_hit(Hunter& hunter, Body& body, Hit hit, const SkillDef& def,
               std::optional<Status> passed_over = {});

// The shape of a skill's burst. Two skills of the abyss have shapes of their own, regardless of the caster.
CastShape burst_shape(std::string_view skill_id, CastShape usual);

}
