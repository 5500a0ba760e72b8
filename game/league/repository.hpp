#pragma once

#include "engine/files/files.hpp"

#include <string>

namespace qf {

// Returns whether a folder is a checkout of this game. Players usually don't have one.
bool is_repository(const files::Path& folder);
files::Path find_repository();          // "" if there is none; looks around the program, and at QF_REPO
std::string missing_repository_note();  // tells the user what to do

}
