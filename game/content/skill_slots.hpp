#pragma once

namespace qf {

// How many skills a hunter has at hand, each under a key of its own.
inline constexpr int skill_slot_count = 6;

}
