#pragma once

#include "engine/files/files.hpp"

namespace qf {

// The pictures of the page that leads into the game: the Haven, the frame around its plates, and every hunter
// that it can show. False where they could not be taken.
bool take_launch_page(const files::Path& folder);

}
