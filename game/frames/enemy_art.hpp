#pragma once

#include "game/frames/frame_set.hpp"

// The art of bosses and of strikes that announce themselves. No timer of the rules is ever taken from it.
namespace qf::EnemyArt {

inline constexpr std::string_view colossus = "terravore_colossus";

// The art of a boss by its art key; null for every other
// key, and for bosses that the player wants drawn small.
const FrameSet* boss_frames(std::string_view art_key);
float dragon_scale(std::string_view art_key);  // how much larger than its body a dragon is drawn
bool dragon_warp(std::string_view art_key);    // wings, tail and head sway beyond what its pictures show
bool is_storm_dragon(std::string_view art_key);

enum class Court : std::uint8_t { none, sun, moon };
Court court_of(const FrameSet& art);  // whose court one sees

// The same art with a windup called "lunge" and a release called "attack", each to be stretched over its
// phase. Null when the art shows no such strike.
const FrameSet* common_frames(const FrameSet* source);

// The boss whose art a captured companion of that species wears; "" for none.
std::string_view captured_boss_key(std::string_view species);

// How far the parts of a dragon are moved, for the program that draws it.
struct DragonPose {
    float wing = 0, tail = 0, head = 0, release = 0;
    bool operator==(const DragonPose&) const = default;
};
DragonPose dragon_pose(float clock, float stride, float tell, float release);

}
