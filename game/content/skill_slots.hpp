#pragma once

namespace qf {

// How many skills a hunter can have ready, each with its own key.
inline constexpr int skill_slot_count = 6;

}
