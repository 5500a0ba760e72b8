#pragma once

#include "engine/files/files.hpp"

namespace qf::files {

// In a browser the game starts before all its files are there, and the others are fetched when somebody first
// asks. False: this one is on its way. True: it is here, or nowhere.
bool is_fetched(const Path& path);

// False: this browser forgets whatever is written as soon as its page is closed.
bool are_persistent();

}
