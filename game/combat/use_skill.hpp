#pragma once

#include "game/skills/skill_def.hpp"
#include "game/stage/happenings.hpp"
#include "game/stage/hit.hpp"

namespace qf {

class Hunter;

// Casts a skill now, toward a point of the world. False: refused, and nothing was spent.
bool use_skill(Hunter& hunter, const SkillDef& skill, Vec2 at);

// One touch of a skill on a body: what it carries pays off, then it takes on what the skill leaves. A mark
// that the cast has just consumed may be passed over.
void skill_hit(Hunter& hunter, Body& body, Hit hit, const SkillDef& def,
               std::optional<Status> passed_over = {});

// What a skill that bursts looks like: two of the abyss have looks of their own, whoever casts them.
CastShape burst_shape(std::string_view skill_id, CastShape usual);

}
