#pragma once

#include "paint/toolbox/painting.hpp"

// Small fires, pixel by pixel, from stamps in nine colours.
namespace qf::paint {

inline constexpr int camp_fire_frames = 24;  // one second
Picture camp_fire(int frame);                // its foot is the pit

// Squares of 8 pixels that lie side by side where the ground burns. The last variant only glows.
inline constexpr int ground_fire_variants = 4, ground_fire_frames = 8;
Picture ground_fire(int variant, int frame);

inline constexpr int standing_flame_frames = 6;
Picture standing_flame(int frame, int tall);  // `tall` is the height of each of its rows, in pixels

}
