#pragma once

#include "game/career/pet_record.hpp"
#include "game/content/lair_chapter.hpp"

// Who is caught in the shrine, as a companion: its lesser guards, who are no species of the wilds, and those
// who have a lair there.
namespace qf::capture_profiles {

inline constexpr float guard_scale = 0.82f;
inline constexpr std::uint32_t guard_tint = 0xc1b8d8;

// What stands in one of its three rooms, in a place from 1 to 3; "" elsewhere.
std::string_view guard_rig(int room, int slot);

// As it was caught, with so much health at level 1; none elsewhere.
std::optional<CaptureProfile> guard(int room, int slot, float hp);
std::optional<CaptureProfile> guardian(const PlayableLair& lair, float hp);

}
