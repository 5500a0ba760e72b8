#pragma once

#include "game/session/character_file.hpp"

// Worlds that a hunter plays alone, each with a character of its own that begins anew.
namespace qf {

struct SoloWorldRow {
    std::string label;
    std::int64_t seed = 0;
};

namespace solo_worlds {

inline constexpr int longest_label = 24;

std::vector<SoloWorldRow> list(std::string_view hunter);                             // by label
std::optional<JsonDocument> read(const files::Path& path, std::string_view hunter);  // if it is theirs

}

}
