#pragma once

#include "paint/toolbox/image.hpp"

namespace qf::paint {

// Everybody in the guild's battle, as game/frames/army_sheet.hpp lays them out: a soldier is 14 pixels high.
Image army();

}
