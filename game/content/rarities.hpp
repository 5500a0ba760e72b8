#pragma once

#include "engine/base/color.hpp"

#include <array>
#include <string_view>

namespace qf {

// All rarities, from the lowest up.
inline constexpr std::array<std::string_view, 8> rarities{"common",    "uncommon", "rare",   "epic",
                                                          "legendary", "relic",    "mythic", "divine"};
inline constexpr std::array<Color, rarities.size()> rarity_colors{
    Color(0xa8a8a8), Color(0x58d858), Color(0x4a9fff), Color(0xb06cff),
    Color(0xff9a3c), Color(0x54d9ba), Color(0xff75ae), Color(0xfff2a3)};

}
