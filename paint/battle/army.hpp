#pragma once

#include "paint/toolbox/painting.hpp"

namespace qf::paint {

// Everybody in the guild's battle, as game/frames/army_sheet.hpp lays them out: a soldier is 14 pixels high.
Image army();

// The banner that they fight for, in the colours of whoever holds it: a beat of as many as a sheet has poses.
Painting standard(bool ours, int beat);

}
