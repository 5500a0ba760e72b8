#pragma once

#include <array>
#include <string_view>

namespace qf {

// The words of all rarities, from the plainest up.
inline constexpr std::array<std::string_view, 8> rarities{"common",    "uncommon", "rare",   "epic",
                                                          "legendary", "relic",    "mythic", "divine"};

}
