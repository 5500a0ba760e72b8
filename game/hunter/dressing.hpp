#pragma once

#include "game/hunter/hunter_stats.hpp"
#include "game/stage/looks.hpp"

// Combines a hunter's body with what they wear.
namespace qf {

enum class HunterAction : std::uint8_t;
std::string_view clip_of(HunterAction action);  // the animation clip that shows it

// Pixels above the feet: the point around which a body turns and bends.
inline constexpr float body_pivot = 12;

void put_on_gear(WornLook& worn, const BuildSource& build, const HunterStats& stats);

// Chooses the body's pictures below the worn gear: standing or riding, with or without the plain cape.
void fit_body(SpriteLook& body, const WornLook& worn, bool seated);

// A hunter who wears this and stands still, for pages that show hunters without a stage.
HunterLook standing_hunter(const WornLook& worn);

}
