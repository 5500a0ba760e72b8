/*
 * Instantiates here, once, the JSON readers, writers and stepper that the header declares as
 * extern templates.
 */
#include "game/career/saved_hunter.hpp"

namespace qf {

template bool read_json(const JsonValue&, HunterState&);
template bool read_json(const JsonValue&, CharacterSave&);
template void write_json(JsonWriter&, const HunterState&);
template void write_json(JsonWriter&, const CharacterSave&);
template JsonSteps::JsonSteps(const CharacterSave&, std::string_view);

}
