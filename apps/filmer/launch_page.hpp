#pragma once

#include "engine/files/files.hpp"

namespace qf {

// Writes the pictures of the web pages that start the game: the Haven, the frame around panels, and every
// hunter that they can show. Returns false if that fails.
bool take_launch_page(const files::Path& folder);

}
