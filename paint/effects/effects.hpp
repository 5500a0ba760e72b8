#pragma once

#include "paint/toolbox/painting.hpp"

#include <array>
#include <string_view>

// The small painted things of a fight. content/shaders/effects.frag draws everything else in it.
namespace qf::paint {

inline constexpr int flight_frames = 6;

// A shot that flies to the right, its tip a little before its foot. Hostile ones carry orange brackets.
Picture shot(int family, int frame, bool hostile);
Picture arrow();

// The wake behind the shots of hunters who wear an ornament for them: pale, to be tinted.
inline constexpr std::array<std::string_view, 6> wake_styles{"fire",  "frost",  "storm",
                                                             "venom", "umbral", "blood"};
Picture worn_wake(std::size_t style, int frame);

// The "spark", "drop" and "stain" of a wound: grey, to be tinted.
Picture wound(std::string_view name);

Picture glyph(char sign);  // of a damage number: white, to be tinted

}
