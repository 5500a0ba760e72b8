#pragma once

#include "paint/toolbox/painting.hpp"

namespace qf::paint {

// All figures of the guild's battle, arranged as in game/frames/army_sheet.hpp. A soldier is 14 pixels high.
Image army();

// The banner that they fight for, in the colours of the army that holds it. It has as many beats as a sheet
// has poses.
Painting standard(bool ours, int beat);

}
