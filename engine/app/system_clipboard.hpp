#pragma once

#include "engine/input/clipboard.hpp"

namespace qf {

// The clipboard that the desktop or the browser shares between programs.
clipboard::System system_clipboard();

}
