#pragma once

#include "engine/canvas/renderer.hpp"
#include "engine/files/files.hpp"

#include <optional>

// For developers. The game's own pictures are stored differently, and the browser version has no PNG code.
namespace qf {

std::optional<Pixels> read_png(const files::Path& path);  // nothing if it can't be read or is too large
// Returns false and logs an error if the file can't be written.
bool write_png(const files::Path& path, const Pixels& pixels);

}
