#pragma once

#include "engine/records/json.hpp"
#include "game/session/hunter_state.hpp"

namespace qf {

class Bestiary;

struct LoadedHunter {
    HunterState hunter;
    bool upgraded = false;  // differs from the file, which should be written again soon
};

// Reads a hunter from a character file. Nothing in it is trusted, and what an older game wrote is brought up to date.
LoadedHunter load_hunter(const JsonValue& saved, std::string_view class_held, const Bestiary& bestiary);

bool is_valid_resume(const HuntResume& resume);

}
