#pragma once

#include "game/content/lair_chapter.hpp"

#include <array>

namespace qf {

// The colour of the name and the frame of an artifact of the lairs.
inline Color color_of(ArtifactTier tier) {
    constexpr std::array colors{Color(0xe2b96f), Color(0x79d4b7), Color(0xc5a1ea), Color(0xeee1ab)};
    return colors[static_cast<std::size_t>(tier)];
}

}
