#pragma once

#include "game/hunter/hunter_stats.hpp"
#include "game/stage/intent.hpp"

namespace qf {

class Body;

// The ids of the skills that hunters have without learning them.
namespace innate {
inline constexpr std::string_view threefold_shot = "innate_threefold_shot", frost_nova = "innate_frost_nova",
                                  fan_of_knives = "innate_fan_of_knives", whirlwind = "innate_whirlwind",
                                  shadow_rend = "innate_shadow_rend";
}

struct InnateBlow {
    float mult;
    Power power;
};
InnateBlow class_blow(const HunterStats& stats);  // the strength of the class's own skill

// These report the sounds and effects of an innate skill around its caster.
void tell_rend(const Body& hunter, Vec2 way, float reach, float arc_deg);
void tell_whirlwind(const Body& hunter, Vec2 way);
void tell_frost_nova(const Body& hunter);

// Every hunter has two of them: one of their class, and the rend of the beast. Returns null for slots that
// hold learned skills.
SkillRef innate_skill(CastSlot slot, const HunterStats& stats);

}
