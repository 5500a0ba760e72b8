#pragma once

#include "engine/files/files.hpp"

namespace qf::user_folder_move {

// The user data folder once had another name. Copies the files that are still there, once, before anything is
// read, so that old saves, keys and settings are found. Returns the number of files copied, or -1 if there
// was nothing to do.
int migrate(const files::Path& folder = files::user_folder());

}
