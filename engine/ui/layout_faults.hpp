#pragma once

#include "engine/ui/interface.hpp"

namespace qf::ui {

// What is wrong with how the controls of a screen lie, one line for each fault with the control's name: text
// that is cut off without an ellipsis, a control outside of the canvas or cut off by a scroll that can't
// reach it, and two controls with text or for pressing that overlap.
std::vector<std::string> layout_faults(const Interface& controls);

}
