#pragma once

#include "engine/base/geometry.hpp"
#include "game/career/world_marks.hpp"

// Narrow rifts that powerful spells tear into the ground. They can't be crossed on foot, but with a dodge.
namespace qf {

// All open rifts, the oldest first. The rules that open one show this state on the stage.
struct SpellRiftState {
    int revision = 0;  // grows with every change
    std::vector<SpellRift> rows;

    bool is_valid() const;
    // For guests: takes over the host's state if it is newer and valid.
    bool take(const SpellRiftState& received);

    FIELDS(revision, rows)
};

namespace spell_rift {

inline constexpr float width = 14;
inline constexpr float bank_reach = 24;     // the distance from which a dodge still crosses it
inline constexpr float land_clearance = 6;  // beyond the far edge
inline constexpr float cracks = 18;         // extend beyond it, and block no one

Rect bounds(const SpellRift& rift);
// A step into or over it; steps out of it are always allowed.
bool crosses(const Rect& rift, Vec2 from, Vec2 to);

}

}
