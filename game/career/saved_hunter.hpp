#pragma once

#include "engine/records/json.hpp"
#include "game/career/hunter_state.hpp"

// Reading and writing a whole hunter takes the compiler seconds, so it does so once, in saved_hunter.cpp.
namespace qf {

extern template bool read_json(const JsonValue&, HunterState&);
extern template bool read_json(const JsonValue&, CharacterSave&);
extern template void write_json(JsonWriter&, const HunterState&);
extern template void write_json(JsonWriter&, const CharacterSave&);

}
