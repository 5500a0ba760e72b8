#pragma once

#include "engine/files/files.hpp"

namespace qf::files {

// In a browser, the game starts before all files are there, and fetches the others when they are first
// needed. Returns false while the file is being fetched, true when it is here or doesn't exist.
bool is_fetched(const Path& path);

// Returns false if this browser deletes all written files when the page is closed.
bool are_persistent();

}
