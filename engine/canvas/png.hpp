#pragma once

#include "engine/canvas/renderer.hpp"
#include "engine/files/files.hpp"

#include <optional>

// For whoever builds the game. What players see is packed otherwise, and a browser has neither.
namespace qf {

std::optional<Pixels> read_png(const files::Path& path);  // nothing: it can't be read, or is too large
// False, and one line in the log, when the file could not be written.
bool write_png(const files::Path& path, const Pixels& pixels);

}
