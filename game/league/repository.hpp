#pragma once

#include "engine/files/files.hpp"

#include <string>

namespace qf {

// Where this game is made. Whoever only plays it has no such folder.
bool is_repository(const files::Path& folder);
files::Path find_repository();          // "" when there is none: around the program, or where QF_REPO says
std::string missing_repository_note();  // what to do about it

}
