#pragma once

#include "engine/ui/interface.hpp"

namespace qf::ui {

// Finds errors in the layout of a screen, and returns a line with the control's name for each: text that is
// cut off without an ellipsis, controls outside the canvas or unreachable in a scroll, controls that stick
// out of their panel, and overlapping controls with text or for pressing.
std::vector<std::string> layout_faults(const Interface& controls);

}
