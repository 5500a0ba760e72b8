#pragma once

#include "game/land/dressing.hpp"

// The solid parts of old ruins: the piers of an arch, but not the ground below it. Loose rocks never block,
// since a hunter may have removed them.
namespace qf {

std::vector<Rect> solid_parts(const Prop& prop);
std::vector<Rect> solid_parts(const FenRuin& ruin);

}
