#pragma once

#include "engine/app/display.hpp"

namespace qf {

// Which edges of this program's window a notch covers.
Display::Covered edges_covered_now();

}
