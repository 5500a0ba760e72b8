#pragma once

#include "game/land/dressing.hpp"

// Where old stones stand in one's way: the piers of an arch, but not what lies below it. Loose rocks block
// nobody, since somebody may have taken them away.
namespace qf {

std::vector<Rect> solid_parts(const Prop& prop);
std::vector<Rect> solid_parts(const FenRuin& ruin);

}
