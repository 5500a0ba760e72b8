#pragma once

#include "game/hunter/hunter_stats.hpp"
#include "game/stage/looks.hpp"

// How the body of a hunter and what they wear go together.
namespace qf {

enum class HunterAction : std::uint8_t;
std::string_view clip_of(HunterAction action);  // the pictures in which it is seen

inline constexpr float body_pivot = 12;  // above the feet: what a body turns and bends around

void put_on_gear(WornLook& worn, const BuildSource& build, const HunterStats& stats);

// The pictures of the body under what is worn: standing or riding, with or without its plain cape.
void fit_body(SpriteLook& body, const WornLook& worn, bool seated);

// Whoever wears this, standing still: for pages that show a hunter without a stage.
HunterLook standing_hunter(const WornLook& worn);

}
