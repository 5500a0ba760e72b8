#pragma once

#include "engine/app/display.hpp"

namespace qf {

Display::Covered edges_covered_now();  // by a notch, of the window of this program

}
