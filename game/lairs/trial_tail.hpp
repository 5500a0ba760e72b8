#pragma once

#include <array>
#include <optional>
#include <span>

namespace qf {

// What may follow at the very end of a lair's packet: surfaces of the ground and whirlwinds, and behind them
// how long skills wait.
struct TrialWaits {
    std::array<float, 6> whole{};  // ticks
    std::array<float, 2> left{};   // of the last two skills; the others stand in the state
};
static_assert(sizeof(TrialWaits) == 8 * sizeof(float));
std::optional<TrialWaits> read_tail(std::span<const float> tail);  // none: nobody can make sense of it

}
