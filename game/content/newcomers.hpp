#pragma once

namespace qf {

// Until they have found their feet, newcomers are given gear, and daylight; nobody shoots at them from afar,
// and nothing leads them to a lair.
constexpr bool is_newcomer(int level) { return level < 3; }

}
