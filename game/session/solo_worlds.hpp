#pragma once

#include "game/session/character_file.hpp"

// Worlds that a hunter plays alone, each with a character of its own that begins anew.
namespace qf {

struct SoloWorldRow {
    std::string label;
    std::int64_t seed = 0;
    enum State { whole, damaged, lost } state = whole;  // goes on from the save before; even its name is gone
};

namespace solo_worlds {

inline constexpr int max_label_length = 24;

std::vector<SoloWorldRow> list(std::string_view hunter);               // by label
SavedCharacter read(std::string_view hunter, std::string_view label);  // missing: they have no such world

}

}
