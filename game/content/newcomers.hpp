#pragma once

namespace qf {

// Newcomers are given gear, and daylight, until they have found their feet.
constexpr bool is_newcomer(int level) { return level < 3; }

}
