#pragma once

#include "game/session/character_file.hpp"

// The only checkpoint that each character file can have: the whole hunter at a named moment.
namespace qf {

struct Checkpoint {
    std::string name;
    JsonDocument document;

    JsonValue character() const { return document.root()["character"]; }
};

namespace checkpoints {

inline constexpr int max_name_length = 32;

std::optional<Checkpoint> read(const files::Path& character);
bool write(const files::Path& character, std::string_view name, CharacterSave save);

}

}
