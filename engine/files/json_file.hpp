#pragma once

#include "engine/files/files.hpp"
#include "engine/records/json.hpp"

namespace qf {

// Reads a file that ought to be there. One that is missing or broken has no root, and the log says why.
JsonDocument read_json_file(const files::Path& path);

// Reads a file of the game itself. Without it hunters would lose whatever it tells of, so the program ends
// where that can't be read.
JsonDocument read_json_or_exit(const files::Path& path);

}
