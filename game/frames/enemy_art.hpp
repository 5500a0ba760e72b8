#pragma once

#include "game/frames/enemy_marks.hpp"
#include "game/frames/frame_set.hpp"

// The art of great enemies, and of strikes that are announced. The timing of the rules never depends on it.
namespace qf::enemy_art {

// A great enemy is known by its art key; each has one row in enemy_art.cpp.
bool has_row(std::string_view art_key);
const FrameSet* boss_frames(std::string_view art_key);  // null also if the player has chosen small art for it
enemy_marks::Design marks_of(std::string_view art_key);
float drawn_scale(std::string_view art_key);  // how much larger than its body it is drawn

enum class Court : std::uint8_t { none, sun, moon };
Court court_of(const FrameSet& art);  // the court to which this art belongs

// The boss whose art a captured companion of that species uses; "" for none.
std::string_view captured_boss_key(std::string_view species);

// The same art with a windup called "lunge" and a release called "attack", each to be stretched over its
// phase. Returns null if the art shows no such strike.
const FrameSet* common_frames(const FrameSet* source);

}
