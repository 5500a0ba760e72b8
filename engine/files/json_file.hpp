#pragma once

#include "engine/files/files.hpp"
#include "engine/records/json.hpp"

namespace qf {

// Reads a file that ought to be there. One that is missing or broken has no root, and the log says why.
JsonDocument read_json_file(const files::Path& path);

}
