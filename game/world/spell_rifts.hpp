#pragma once

#include "engine/base/geometry.hpp"
#include "game/career/world_marks.hpp"

// Narrow gashes that great spells tear into the ground. Nobody walks over one; a dodge does.
namespace qf {

// All that are open, the oldest first. Whoever opens one shows it on the stage.
struct SpellRiftState {
    int revision = 0;  // grows with every change
    std::vector<SpellRift> rows;

    bool is_valid() const;
    bool take(const SpellRiftState& received);  // a guest, its host's: only what is newer and whole

    FIELDS(revision, rows)
};

namespace spell_rift {

inline constexpr float width = 14;
inline constexpr float bank_reach = 24;     // from so far away one still vaults
inline constexpr float land_clearance = 6;  // beyond the far edge
inline constexpr float cracks = 18;         // run on from it, and stop nobody

Rect bounds(const SpellRift& rift);
bool crosses(const Rect& rift, Vec2 from, Vec2 to);  // a step into it or over it; out of it one may always go

}

}
