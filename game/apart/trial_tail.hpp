#pragma once

#include "game/world/surfaces.hpp"

namespace qf {

// What may follow at the very end of a lair's packet: what lies on its ground, and behind that how long
// skills wait.
struct TrialCooldowns {
    std::array<float, 6> whole{};  // ticks
    std::array<float, 2> left{};   // of the last two skills; the others stand in the state
};
static_assert(sizeof(TrialCooldowns) == 8 * sizeof(float));

struct TrialTail {
    std::span<const float> ground;
    TrialCooldowns cooldowns;
};
std::optional<TrialTail> read_tail(std::span<const float> tail);  // none: nobody can make sense of it

std::vector<float> ground_in_numbers(const ElementalSurfaces& ground);
ElementalSurfaces ground_of(std::span<const float> numbers);  // as `read_tail` found them; none: it is plain

}
