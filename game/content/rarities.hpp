#pragma once

#include <array>
#include <string_view>

namespace qf {

// The ladder of rarities, from the plainest up. Files hold these words.
inline constexpr std::array<std::string_view, 8> rarities{"common",    "uncommon", "rare",   "epic",
                                                          "legendary", "relic",    "mythic", "divine"};

}
