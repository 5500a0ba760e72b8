#pragma once

namespace qf {

// Newcomers are given gear and daylight, meet no foes that shoot, and aren't led to lairs.
constexpr bool is_newcomer(int level) { return level < 3; }

}
