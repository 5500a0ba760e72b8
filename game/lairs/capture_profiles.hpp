#pragma once

#include "game/career/pet_record.hpp"
#include "game/content/lair_chapter.hpp"

// The companions that creatures of the shrine become when they are caught: its lesser guards, and the
// guardians of lairs.
namespace qf::capture_profiles {

inline constexpr float guard_scale = 0.82f;
inline constexpr std::uint32_t guard_tint = 0xc1b8d8;

// The rig of the guard in a room and a slot, both from 1 to 3; "" for other places.
std::string_view guard_rig(int room, int slot);

// The companion that a caught guard becomes. `hp` is its health at level 1. Returns nothing for other places.
std::optional<CaptureProfile> guard(int room, int slot, float hp);
std::optional<CaptureProfile> guardian(const PlayableLair& lair, float hp);

}
