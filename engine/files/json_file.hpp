#pragma once

#include "engine/files/files.hpp"
#include "engine/records/json.hpp"

namespace qf {

// Reads a file that should exist. If it is missing or invalid, the result has no root, and the log says why.
JsonDocument read_json_file(const files::Path& path);

// Reads a file that the game can't run without: hunters would lose everything it defines. If it can't be
// read, the program ends.
JsonDocument read_json_or_exit(const files::Path& path);

}
