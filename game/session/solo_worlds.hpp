#pragma once

#include "game/session/character_file.hpp"

// Worlds for solo hunters. Each has a character of its own, who begins at level 1.
namespace qf {

struct SoloWorldRow {
    std::string label;
    std::int64_t seed = 0;
    // Damaged: continues from the save before; lost: even its name is unreadable
    enum State { whole, damaged, lost } state = whole;
};

namespace solo_worlds {

inline constexpr int max_label_length = 24;

std::vector<SoloWorldRow> list(std::string_view hunter);  // sorted by label
std::string unused_label(std::string_view hunter);        // "Life 2", for players without a keyboard
SavedCharacter read(std::string_view hunter, std::string_view label);  // `missing` if there is no such world

}

}
