#pragma once

#include "game/hunter/hunter_stats.hpp"
#include "game/stage/intent.hpp"

namespace qf {

inline constexpr std::string_view threefold_shot = "innate_threefold_shot";

struct InnateBlow {
    float mult;
    Power power;
};
InnateBlow class_blow(ClassKit kit);  // what the skill of a class strikes with

// The two skills that every hunter has without learning them: one of their class and the rend of the beast.
// Null for the slots that hold learned skills.
SkillRef innate_skill(CastSlot slot, const HunterStats& stats);

}
