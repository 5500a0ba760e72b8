#pragma once

#include "engine/records/json_steps.hpp"
#include "game/career/hunter_state.hpp"

// Compiling the code that reads and writes a whole hunter takes seconds, so only saved_hunter.cpp does it.
namespace qf {

extern template bool read_json(const JsonValue&, HunterState&);
extern template bool read_json(const JsonValue&, CharacterSave&);
extern template void write_json(JsonWriter&, const HunterState&);
extern template void write_json(JsonWriter&, const CharacterSave&);
extern template JsonSteps::JsonSteps(const CharacterSave&, std::string_view);

}
