#pragma once

#include "game/career/former_names.hpp"
#include "game/career/saved_hunter.hpp"

namespace qf {

struct LoadedHunter {
    HunterState hunter;
    bool upgraded = false;  // differs from the file, which should be saved again soon
};

// Reads a hunter from a character file, checks everything in it, and updates what older versions wrote.
LoadedHunter load_hunter(const JsonValue& saved, std::string_view class_held, const Bestiary& bestiary = {});

}
