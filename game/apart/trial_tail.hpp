#pragma once

#include "game/world/surfaces.hpp"

namespace qf {

// Optional data at the end of a lair's packet: the ground, and after it the cooldowns of skills.
struct TrialCooldowns {
    std::array<float, 6> whole{};  // ticks
    std::array<float, 2> left{};   // of the last two skills; the others are in the state
};
static_assert(sizeof(TrialCooldowns) == 8 * sizeof(float));

struct TrialTail {
    std::span<const float> ground;
    TrialCooldowns cooldowns;
};
std::optional<TrialTail> read_tail(std::span<const float> tail);  // returns nothing if it is invalid

std::vector<float> ground_in_numbers(const ElementalSurfaces& ground);
ElementalSurfaces ground_of(std::span<const float> numbers);  // as `read_tail` returns them; may be empty

}
