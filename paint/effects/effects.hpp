#pragma once

#include "paint/toolbox/painting.hpp"

#include <string_view>

// The small painted things of a fight. All else in it is drawn by content/shaders/effects.frag.
namespace qf::paint {

inline constexpr int flight_frames = 6;

// A shot that flies to the right, its tip a little before its foot. Hostile ones carry orange brackets.
Picture shot(int family, int frame, bool hostile);
Picture arrow();

// What flies out of a wound and where it falls: "spark", "drop" and "stain". Grey, to be tinted.
Picture wound(std::string_view name);

inline constexpr std::string_view glyphs = "0123456789k.+";
Picture glyph(char sign);  // of a damage number: white, to be tinted

}
